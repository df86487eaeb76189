import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { pencilOutline } from 'ionicons/icons';
import { map } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ListState } from '@/shared/lists/list-state';
import { record } from '@/shared/once/record';
import { wayBack } from '@/shared/once/way-back';
import { PageHeader } from '@/shared/page/page-header';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { PostPart } from './post-part';
import { PostService } from './post-service';

/** An article about shops, opened from a push or a link. */
@Component({
  selector: 'app-post-detail',
  imports: [DateToDayPipe, Icon, IonContent, ListState, PageHeader, PostPart],
  template: `
    <ion-header [appPage]="post.value()?.shop?.name ?? ''" back="/post" />
    <ion-content>
      <app-list-state [list]="post" skeleton="post-detail" />
      @if (post.value(); as post) {
        <time class="muted">{{ post.created_at | dateToDay }}</time>
        <app-post-part [post]="post" [isFirst]="true">
          @if (post.created_user_id) {
            <p class="muted"><app-icon [icon]="icon" /> <i>Editor.</i> {{ post.created_user_name }}</p>
          }
        </app-post-part>
        @for (part of post.descendants; track part.id) {
          <app-post-part [post]="part" />
        }
      }
    </ion-content>
  `,
  styles: `
    time {
      display: block;
      padding: var(--space-3) var(--edge) 0;
      font-size: var(--text-s);
      text-align: end;
    }

    p {
      margin: 0;
    }

    app-icon {
      vertical-align: -2px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PostDetailPage {
  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;
  protected readonly icon = pencilOutline;
  private readonly goBack = wayBack('/post');
  private readonly postService = inject(PostService);
  private readonly toastService = inject(ToastService);

  protected readonly post = record(() =>
    this.postService.getById(this.id).pipe(map((post) => (post.id ? post : this.giveUp()))),
  );

  constructor() {
    void this.post.refresh();
  }

  private giveUp(): null {
    void this.toastService.dangerTopToast('포스트가 없습니다');
    void this.goBack();
    return null;
  }
}
