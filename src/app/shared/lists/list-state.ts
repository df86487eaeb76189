import { ChangeDetectionStrategy, Component, Signal, computed, input } from '@angular/core';

import { noAnswer } from '@/core/records/common';
import { PagedList } from '@/shared/once/paged-list';

import { Empty, EmptyState } from './empty';
import { ListSkeleton } from './list-skeleton';

type Listed = Pick<PagedList<unknown>, 'waiting' | 'empty' | 'failed' | 'error' | 'restart'> & {
  rows: Signal<unknown[]>;
};

/**
 * What stands in place of a list's rows: their shapes while they load, then why there are none, with a way on.
 *
 *   <app-list-state [list]="reviews" skeleton="review" [none]="{ title: '리뷰가 없어요' }" />
 */
@Component({
  selector: 'app-list-state',
  imports: [Empty, ListSkeleton],
  template: `
    @if (list().waiting()) {
      <app-list-skeleton [type]="skeleton()" />
    } @else if (list().empty()) {
      <app-empty [empty]="none()" />
    } @else if (list().failed() && !list().rows().length) {
      <app-empty
        [empty]="{ title: reason(), button_text: '다시 시도', button_event: 'add_comment' }"
        (AddComment)="list().restart()"
      />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListState {
  readonly list = input.required<Listed>();
  readonly skeleton = input.required<string>();
  readonly none = input<EmptyState>({ title: '데이터가 없습니다' });
  readonly failure = input<string>();
  /** A refusal of the backend doesn't show as a fault of the network. */
  protected readonly reason = computed(
    () => this.failure() ?? (this.list().error() === noAnswer ? noAnswer : '내용을 불러오지 못했습니다'),
  );
}
