import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { ListState } from '@/shared/lists/list-state';
import { record } from '@/shared/once/record';
import { PageHeader } from '@/shared/page/page-header';
import { SafePipe } from '@/shared/text/safe';

import { PolicyService } from './policy-service';

const policies = {
  terms: { title: '이용약관|본문', read: 'getTerms' },
  privacy: { title: '개인정보처리방침', read: 'getPrivacy' },
  location: { title: '위치기반서비스이용약관', read: 'getLocation' },
  biz: { title: '가맹점이용약관', read: 'getBiz' },
} as const;

/** One legal text, read anew each time. */
@Component({
  selector: 'app-policy',
  imports: [IonContent, ListState, PageHeader, SafePipe],
  template: `
    <ion-header [appPage]="policy.title" />
    <ion-content>
      <app-list-state [list]="text" skeleton="list" />
      @if (text.value(); as text) {
        <article class="rich-text" [innerHTML]="text | safe: 'html'"></article>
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
export class PolicyPage {
  private readonly policyService = inject(PolicyService);
  protected readonly policy = policies[inject(ActivatedRoute).snapshot.data['policy'] as keyof typeof policies];
  protected readonly text = record(() => this.policyService[this.policy.read]());

  constructor() {
    void this.text.refresh();
  }
}
