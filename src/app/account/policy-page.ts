import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { PageHeader } from '@/shared/lists/page-header';
import { SafePipe } from '@/shared/text/safe';

import { PolicyService } from './policy-service';

const policies = {
  terms: { title: '이용약관', read: 'getTerms' },
  privacy: { title: '개인정보처리방침', read: 'getPrivacy' },
  location: { title: '위치기반서비스이용약관', read: 'getLocation' },
  biz: { title: '가맹점이용약관', read: 'getBiz' },
} as const;

/** One legal text, read anew each time. */
@Component({
  selector: 'app-policy',
  imports: [Empty, IonContent, ListSkeleton, PageHeader, SafePipe],
  template: `
    <ion-header [appPage]="policy.title" />
    <ion-content>
      @if (text(); as text) {
        <article class="rich-text" [innerHTML]="text | safe: 'html'"></article>
      } @else if (failed()) {
        <app-empty
          [empty]="{ title: '내용을 불러오지 못했습니다', button_text: '다시 시도', button_event: 'add_comment' }"
          (AddComment)="load()"
        />
      } @else {
        <app-list-skeleton type="list" />
      }
    </ion-content>
  `,
  styles: `
    article {
      padding: var(--space-4) var(--edge) var(--space-10);
      line-height: 1.7;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PolicyPage implements OnInit {
  private readonly policyService = inject(PolicyService);
  protected readonly text = signal('');
  protected readonly failed = signal(false);

  protected readonly policy = policies[inject(ActivatedRoute).snapshot.data['policy'] as keyof typeof policies];

  ngOnInit(): void {
    this.load();
  }

  protected load(): void {
    this.failed.set(false);
    this.policyService[this.policy.read]().subscribe({
      next: (text) => this.text.set(text),
      error: () => this.failed.set(true),
    });
  }
}
