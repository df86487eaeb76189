import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, catchError, mergeMap } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { sameId } from '@/core/records/same-id';
import { UserService } from '@/core/user/user-service';
import { CartButton } from '@/shared/cart/cart-button';
import { CartOpen } from '@/shared/cart/cart-open';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';

import { AuthorReviews } from './author-reviews';
import { openComplaintSaveModal } from './open-complaint-save-modal';
import { ShopComment } from './records';
import { ShopCommentEventService } from './shop-comment-event-service';
import { ShopCommentService } from './shop-comment-service';
import { maskedName } from './sight';

/** What somebody wrote; whoever is signed in may report them. */
@Component({
  selector: 'app-user-reviews',
  imports: [
    AuthorReviews,
    CartButton,
    CartOpen,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    PageHeader,
    TranslatePipe,
  ],
  template: `
    <ion-header [appPage]="name()">
      <button class="button text" type="button" (click)="presentComplaintSaveModal()">{{ '신고' | translate }}</button>
    </ion-header>
    <ion-content [scrollEvents]="true" appCartOpen [cart]="cart.element" [isBlock]="cart.isEmpty()">
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      <app-author-reviews [list]="list" empty="리뷰가 없어요" />
      <app-cart-button #cart slot="fixed" page="/cart" />
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserReviewsPage implements OnInit {
  private readonly modals = inject(ModalController);
  private readonly router = inject(Router);
  private readonly service = inject(ShopCommentService);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);

  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;
  protected readonly name = signal('');
  protected readonly list = pagedList((page) => this.service.getUserReviews(this.id, { page, sort_name: 'resent' }));
  protected readonly pull = pullToRefresh((event) => this.list.refresh(event));

  constructor() {
    // The editor's answer isn't what lists show: reads the review again.
    inject(ShopCommentEventService)
      .getShopCommentUpdatedObservable()
      .pipe(
        mergeMap(({ id }) => this.service.getByIdDisplay(id!).pipe(catchError(() => EMPTY))),
        takeUntilDestroyed(),
      )
      .subscribe((review) => this.list.rows.update((rows) => replaced(rows, review)));
  }

  ngOnInit(): void {
    void this.list.refresh();
    this.userService.getUserProfile(this.id).subscribe({
      next: ({ name }) => this.name.set(maskedName({ user_name: name })),
      error: () => {},
    });
  }

  protected async presentComplaintSaveModal(): Promise<void> {
    if (!(await this.userService.getCurrentUser())) {
      await this.router.navigateByUrl('/session/login');
      return;
    }
    const { data } = await openComplaintSaveModal(this.modals, { complaint_user_id: this.id });
    if (data && data.state !== 'close') void this.toastService.successTopToast('신고 내용이 접수되었습니다');
  }
}

/** Replaces a review wherever it is: as an entry, its answer, or what is answered. */
function replaced(rows: ShopComment[], review: ShopComment): ShopComment[] {
  const swap = (one: ShopComment) => (sameId(one.id, review.id) ? review : one);
  return rows.map((row) => {
    const { ancestors, descendants } = row;
    const known = swap(row);
    return known === row ? { ...row, ancestors: ancestors?.map(swap), descendants: descendants?.map(swap) } : known;
  });
}
