import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { shareOutline } from 'ionicons/icons';
import { EMPTY, Subject, map, switchMap, tap } from 'rxjs';

import { ShopEventService } from '@/core/events/shop-event-service';
import { SoundService } from '@/core/feedback/sound-service';
import { Icon } from '@/core/icon';
import { Shop } from '@/core/records/shop';
import { Shell } from '@/platform/shell';
import { ConnectService } from '@/realtime/connect-service';
import { ConnectionStatus } from '@/realtime/records';
import { HeaderCart } from '@/shared/cart/header-cart';
import { Empty } from '@/shared/lists/empty';
import { ListState } from '@/shared/lists/list-state';
import { record } from '@/shared/once/record';
import { PageHeader } from '@/shared/page/page-header';

import { ShopAddInfoItem } from './shop-add-info-item';
import { ShopMeta } from './shop-meta';
import { ShopPageService } from './shop-page-service';
import { ShopPictures } from './shop-pictures';
import { ShopShare } from './shop-share';

type Segment = 'description' | 'image';

@Component({
  selector: 'app-shop-details',
  imports: [Empty, HeaderCart, Icon, IonContent, ListState, PageHeader, ShopAddInfoItem, TranslatePipe],
  template: `
    <ion-header appPage="가게정보" [back]="'/shops/' + id">
      @if (isNative && shop.value(); as shop) {
        <button
          class="round-button"
          type="button"
          [attr.aria-label]="'공유' | translate"
          (click)="share.open($event, shop)"
        >
          <app-icon [icon]="icon" />
        </button>
      }
      <app-header-cart />
    </ion-header>
    <ion-content>
      <app-list-state [list]="shop" skeleton="shop-description" failure="상점을 불러오지 못했습니다" />
      @if (shop.value(); as shop) {
        <div class="chip-row">
          <button
            class="chip"
            type="button"
            [attr.aria-pressed]="segment() === 'description'"
            (click)="choose('description')"
          >
            {{ '기본정보' | translate }}
          </button>
          <button class="chip" type="button" [attr.aria-pressed]="segment() === 'image'" (click)="choose('image')">
            {{ '전단지' | translate }} {{ shop.files_count ?? 0 }}
          </button>
        </div>
        @if (segment() === 'description') {
          <app-shop-add-info-item [shop]="shop" [ownerStatus]="ownerStatus()" />
        } @else {
          <div class="flyers">
            @for (file of shop.files; track $index) {
              <button type="button" [attr.aria-label]="'사진' | translate" (click)="open(shop, $index)">
                <img [src]="file.url || 'assets/images/no-image.png'" alt="" loading="lazy" />
              </button>
            } @empty {
              <app-empty [empty]="{ title: '전단지 정보가 없어요' }" />
            }
          </div>
        }
      }
    </ion-content>
  `,
  styles: `
    .chip-row {
      padding-block: var(--space-3);
    }

    .flyers {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(320px, 1fr));
      gap: var(--space-3);
      padding: 0 var(--edge) var(--space-8);
    }

    .flyers button {
      padding: 0;
      border: 0;
      background: none;
      cursor: pointer;
    }

    img {
      width: 100%;
      border-radius: var(--radius-picture);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopDetailsPage implements OnInit {
  private readonly connectService = inject(ConnectService);
  private readonly meta = inject(ShopMeta);
  private readonly pictures = inject(ShopPictures);
  private readonly shopPageService = inject(ShopPageService);
  private readonly soundService = inject(SoundService);
  protected readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;
  protected readonly isNative = inject(Shell).isNative;
  protected readonly share = inject(ShopShare);
  protected readonly icon = shareOutline;

  protected readonly shop = record(() =>
    this.shopPageService.getIndex(this.id).pipe(
      map(({ shop }) => shop),
      tap((shop) => {
        this.owner.next(shop.user_id);
        void this.meta.set(shop);
      }),
    ),
  );
  protected readonly segment = signal<Segment>('description');
  protected readonly ownerStatus = signal<ConnectionStatus | null>(null);
  private readonly owner = new Subject<Shop['user_id']>();

  constructor() {
    inject(ShopEventService)
      .getShopReloadObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.shop.refresh());
    this.owner
      .pipe(
        switchMap((id) => (id ? this.connectService.getUserConnectionStatusObservable(id) : EMPTY)),
        takeUntilDestroyed(),
      )
      // Refused to visitors: then the owner's status shows as unknown.
      .subscribe({ next: (status) => this.ownerStatus.set(status), error: () => {} });
  }

  ngOnInit(): void {
    void this.shop.refresh();
  }

  protected choose(segment: Segment): void {
    if (segment !== this.segment()) void this.soundService.playSelection();
    this.segment.set(segment);
  }

  protected open(shop: Shop, index: number): void {
    const urls = (shop.files ?? []).map(({ url }) => url ?? '');
    this.pictures.open(shop, urls, index);
  }
}
