import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { finalize } from 'rxjs';

import { Notice, NoticeService } from '@/core/market/notice-service';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { PageHeader } from '@/shared/lists/page-header';
import { SafePipe } from '@/shared/text/safe';

@Component({
  selector: 'app-notice',
  imports: [IonContent, ListSkeleton, PageHeader, SafePipe],
  template: `
    <ion-header appPage="공지사항상세" />
    <ion-content class="padded">
      @if (loading()) {
        <app-list-skeleton type="shop-description" />
      }
      @if (notice(); as notice) {
        <h1 class="section-title">{{ notice.title }}</h1>
        <time class="muted">{{ notice.created_at }}</time>
        <article class="rich-text" [innerHTML]="notice.description | safe: 'html'"></article>
      }
    </ion-content>
  `,
  styleUrl: './article.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoticePage implements OnInit {
  private readonly noticeService = inject(NoticeService);
  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;

  protected readonly loading = signal(true);
  protected readonly notice = signal<Notice | undefined>(undefined);

  ngOnInit(): void {
    this.noticeService
      .getById(this.id)
      .pipe(finalize(() => this.loading.set(false)))
      .subscribe({ next: (notice) => this.notice.set(notice), error: () => {} });
  }
}
