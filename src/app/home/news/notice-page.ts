import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { finalize } from 'rxjs';

import { Notice, NoticeService } from '@/core/market/notice-service';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { PageHeader } from '@/shared/lists/page-header';
import { SafePipe } from '@/shared/text/safe';

@Component({
  selector: 'app-notice',
  imports: [Empty, IonContent, ListSkeleton, PageHeader, SafePipe],
  template: `
    <ion-header appPage="공지사항상세" />
    <ion-content class="padded">
      @if (loading()) {
        <app-list-skeleton type="shop-description" />
      } @else if (failed()) {
        <app-empty
          [empty]="{ title: '내용을 불러오지 못했습니다', button_text: '다시 시도', button_event: 'add_comment' }"
          (AddComment)="load()"
        />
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
  protected readonly failed = signal(false);
  protected readonly notice = signal<Notice | undefined>(undefined);

  ngOnInit(): void {
    this.load();
  }

  protected load(): void {
    this.loading.set(true);
    this.failed.set(false);
    this.noticeService
      .getById(this.id)
      .pipe(finalize(() => this.loading.set(false)))
      .subscribe({ next: (notice) => this.notice.set(notice), error: () => this.failed.set(true) });
  }
}
