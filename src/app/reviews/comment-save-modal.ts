import {
  ChangeDetectionStrategy,
  Component,
  OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronDownOutline, thumbsDown, thumbsDownOutline, thumbsUp, thumbsUpOutline } from 'ionicons/icons';
import { firstValueFrom } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { BugReportService, errorText } from '@/core/http/bug-report-service';
import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { busy } from '@/shared/once/busy';
import { ModalHeader } from '@/shared/page/page-header';
import { StarRating } from '@/shared/popovers/star-rating';
import { DateToDayPipe } from '@/shared/text/date-to-day';
import { FileUpload } from '@/shared/upload/file-upload';
import { UploadFile, isUploading, shownFiles } from '@/shared/upload/upload-file';

import { AppReviewService } from './app-review-service';
import { Reader } from './reader';
import { ProductVerdict, ShopComment, ShopCommentBody, Suggestion } from './records';
import { ReviewText } from './review-text';
import { ShopCommentEventService } from './shop-comment-event-service';
import { ShopCommentService } from './shop-comment-service';
import { maskedName } from './sight';

/** Where a customer writes a review, or a shop answers one. Both can be changed here later. */
@Component({
  selector: 'app-comment-save-modal',
  imports: [
    DateToDayPipe,
    FileUpload,
    FormsModule,
    Icon,
    IonContent,
    ModalHeader,
    ReviewText,
    StarRating,
    TranslatePipe,
  ],
  templateUrl: './comment-save-modal.html',
  styleUrl: './comment-save-modal.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CommentSaveModal implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly appReviewService = inject(AppReviewService);
  private readonly bugReportService = inject(BugReportService);
  private readonly overlay = inject(OwnOverlay);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly reader = inject(Reader);
  private readonly shopCommentEventService = inject(ShopCommentEventService);
  private readonly shopCommentService = inject(ShopCommentService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  protected readonly icons = { chevronDownOutline, thumbsDown, thumbsDownOutline, thumbsUp, thumbsUpOutline };
  protected readonly maskedName = maskedName;

  readonly shopId = input.required<Id>();
  readonly shopName = input<string>();
  readonly ownerId = input<Id>();
  readonly shopCommentId = input.required<Id>();
  readonly orderId = input<Id>('');
  readonly parentShopComment = input<ShopComment>();

  protected readonly isOwner = computed(() => sameId(this.ownerId(), this.reader.user()?.id));

  /** What the backend prepared; until then nothing can be saved, or an old review would be written a second time. */
  private readonly record = signal<ShopComment | undefined>(undefined);
  protected readonly loaded = computed(() => !!this.record());
  protected readonly failed = signal(false);

  protected readonly comment = this.untilChanged((record) => record?.comment ?? '');
  protected readonly rating = this.untilChanged((record) => record?.rating ?? 5);
  protected readonly isForOwner = this.untilChanged((record) => record?.is_owner);
  protected readonly verdicts = signal<ProductVerdict[]>([]);
  protected readonly suggestions = signal<Suggestion[]>([]);
  /** `shownFiles` is for the picture field. `kept` also has the pictures to delete. */
  protected readonly shownFiles = signal<UploadFile[]>([]);
  protected readonly kept: { files: UploadFile[] } = { files: [] };
  protected readonly isUploading = isUploading(this.shownFiles);

  protected readonly isNoticeOpen = signal(false);
  private readonly opening = busy({ overlay: true });
  private readonly asking = busy();
  protected readonly saving = busy({ overlay: true, creates: () => !this.record()?.id });

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    this.failed.set(false);
    const links = { order_id: this.orderId() || '', parent_id: this.parentShopComment()?.id ?? '' };
    try {
      const record = await this.opening.run(() =>
        this.shopCommentService.edit(this.shopId(), this.shopCommentId(), links),
      );
      this.take(record);
    } catch {
      this.failed.set(true);
    }
  }

  protected judge(verdict: ProductVerdict, side: 'selected_up' | 'selected_down'): void {
    const judged = { ...verdict, selected_up: false, selected_down: false, [side]: !verdict[side] };
    this.verdicts.update((verdicts) => verdicts.map((one) => (one === verdict ? judged : one)));
  }

  protected finish(): void {
    const missing = !this.comment() ? '내용을 입력해주세요' : !this.shopId() ? '상점 정보가 없습니다' : '';
    if (missing) {
      void this.toastService.warningMiddleToast(missing);
      void this.soundService.playError();
      return;
    }
    void this.asking.run(() => this.alertService.confirm('리뷰를 등록하시겠습니까?', () => void this.save()));
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }

  /** The record's value until the user changes it; a change outlasts another answer of the backend. */
  private untilChanged<T>(read: (record?: ShopComment) => T) {
    return linkedSignal<ShopComment | undefined, T>({
      source: this.record,
      computation: (record, before) => (before && before.value !== read(before.source) ? before.value : read(record)),
    });
  }

  private take(record: ShopComment): void {
    this.verdicts.set(record.product_comments ?? []);
    this.suggestions.set(record.selected_options ?? []);
    const stored = (record.files ?? []) as UploadFile[];
    this.kept.files = [...stored, ...this.kept.files];
    this.shownFiles.update((added) => [...shownFiles(stored), ...added]);
    this.record.set(record);
  }

  private async save(): Promise<void> {
    try {
      await this.saving.run(() => this.store(), '리뷰 저장 중입니다. \n잠시만 기다려 주세요');
    } catch {
      // The user has seen the error, and all that was written is still there.
    }
  }

  private async store(): Promise<void> {
    const body = this.body();
    const { id } = this.record()!;
    if (id) {
      const stored = await firstValueFrom(this.shopCommentService.updateComment(id, body));
      await this.overlay.close({ state: 'update' });
      this.shopCommentEventService.publishShopCommentUpdated(stored);
      return;
    }
    const stored = await firstValueFrom(this.shopCommentService.addComment(body));
    if (body.order_id && !body.parent_id) {
      await this.markReviewed(body.order_id);
      await this.appReviewService.invite();
      void this.toastService.warningTopToast('리뷰 포인트가 적립되었습니다');
    } else {
      void this.toastService.warningTopToast('리뷰가 저장되었습니다');
    }
    this.shopCommentEventService.publishShopCommentAdded(stored);
    await this.overlay.close({ state: 'add' });
  }

  private body(): ShopCommentBody {
    const { order_id, parent_id, shop_id } = this.record()!;
    return {
      comment: this.comment(),
      rating: this.rating(),
      order_id: order_id || '',
      parent_id: parent_id || '',
      shop_id: shop_id || this.shopId(),
      is_owner: this.isForOwner(),
      product_comments: this.verdicts(),
      selected_options: this.suggestions(),
      files: this.kept.files,
    };
  }

  /** The review is stored by now: a live database that doesn't answer must not make anybody write it again. */
  private async markReviewed(orderId: Id): Promise<void> {
    const written = this.orderRealtimeService.updateSavedPoint(orderId).catch((error: unknown) => {
      const report = { category: 'updateSavedPoint', description: errorText(error) };
      this.bugReportService.add(report).subscribe({ error: () => {} });
    });
    await Promise.race([written, new Promise((resolve) => setTimeout(resolve, 3000))]);
  }
}
