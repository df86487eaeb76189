import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { NoticeService } from '@/core/market/notice-service';
import { ListState } from '@/shared/lists/list-state';
import { record } from '@/shared/once/record';
import { PageHeader } from '@/shared/page/page-header';
import { SafePipe } from '@/shared/text/safe';

@Component({
  selector: 'app-notice',
  imports: [IonContent, ListState, PageHeader, SafePipe],
  template: `
    <ion-header appPage="공지사항상세" />
    <ion-content class="padded">
      <app-list-state [list]="notice" skeleton="shop-description" />
      @if (notice.value(); as notice) {
        <h1 class="section-title">{{ notice.title }}</h1>
        <time class="muted">{{ notice.created_at }}</time>
        <article class="rich-text" [innerHTML]="notice.description | safe: 'html'"></article>
      }
    </ion-content>
  `,
  styleUrl: './article.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoticePage {
  private readonly notices = inject(NoticeService);
  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;
  protected readonly notice = record(() => this.notices.getById(this.id));

  constructor() {
    void this.notice.refresh();
  }
}
