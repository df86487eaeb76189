import { ChangeDetectionStrategy, Component, Signal, input } from '@angular/core';

import { PagedList } from '@/shared/once/paged-list';

import { Empty, EmptyState } from './empty';
import { ListSkeleton } from './list-skeleton';

type Listed = Pick<PagedList<unknown>, 'waiting' | 'empty' | 'failed' | 'restart'> & { rows: Signal<unknown[]> };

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
        [empty]="{ title: failure(), button_text: '다시 시도', button_event: 'add_comment' }"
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
  readonly failure = input('현재 네트워크 사정이 좋지 않습니다. 새로고침 하시거나 잠시후 다시 시도 부탁드립니다');
}
