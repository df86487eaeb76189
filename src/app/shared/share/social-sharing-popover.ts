import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { chatbubble, shareSocialOutline } from 'ionicons/icons';

import { SoundService } from '@/core/feedback/sound-service';
import { Icon } from '@/core/icon';

import { KakaoFeedTemplate, KakaoService } from './kakao-service';
import { SocialSharingService } from './social-sharing-service';
import { stripHtmlTags } from './strip-html-tags';

@Component({
  selector: 'app-social-sharing-popover',
  imports: [Icon, TranslatePipe],
  template: `
    @if (kakaoFeedTemplate()?.templateId) {
      <button type="button" (click)="shareByKakao()">
        <app-icon class="kakao" [icon]="icons.chatbubble" /> {{ '카카오톡' | translate }}
      </button>
    }
    <button type="button" (click)="share()">
      <app-icon [icon]="icons.shareSocialOutline" /> {{ '기타' | translate }}
    </button>
  `,
  styles: `
    button {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      width: 100%;
      min-height: 52px;
      padding: 0 var(--space-4);
      font-weight: var(--weight-strong);
    }

    app-icon {
      font-size: 22px;
    }

    /* KakaoTalk's yellow, dark enough to be seen. */
    .kakao {
      color: #c9a800;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SocialSharingPopover {
  private readonly kakaoService = inject(KakaoService);
  private readonly socialSharingService = inject(SocialSharingService);
  private readonly soundService = inject(SoundService);
  protected readonly icons = { chatbubble, shareSocialOutline };

  readonly title = input('');
  readonly desc = input('');
  readonly routerUrl = input('');
  readonly kakaoFeedTemplate = input<KakaoFeedTemplate>();
  readonly imageUrl = input('');

  protected shareByKakao(): void {
    void this.soundService.playSelection();
    void this.kakaoService.share(this.kakaoFeedTemplate()!);
  }

  protected share(): void {
    const text = stripHtmlTags(this.desc());
    const image = this.imageUrl();
    if (image) void this.socialSharingService.shareImage(text, this.title(), image, this.routerUrl());
    else void this.socialSharingService.share(text, this.title(), undefined, this.routerUrl());
  }
}
