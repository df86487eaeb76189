import { ChangeDetectionStrategy, Component, OnInit, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';

import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { ListState } from '@/shared/lists/list-state';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';

import { EditorTabs } from '../fields/editor-tabs';
import { Translations } from '../translations/translations';
import { BaseSegment } from './base-segment';
import { ManageSegment } from './manage-segment';
import { PaymentSegment } from './payment-segment';
import { PromotionSegment } from './promotion-segment';
import { SaleSegment } from './sale-segment';
import { Segment } from './shop-checks';
import { ShopEditor } from './shop-editor';
import { ShopLists } from './shop-lists';

const segments: { id: Segment; text: string }[] = [
  { id: 'manage', text: '관리자' },
  { id: 'base', text: '기본정보' },
  { id: 'sale', text: '영업정보' },
  { id: 'payment', text: '결제정보' },
  { id: 'translation', text: '언어' },
  { id: 'promotion', text: '이벤트' },
];

/** A shop as its owner and the operator's people keep it, and where a new one begins. */
@Component({
  selector: 'app-shop',
  imports: [
    BaseSegment,
    EditorTabs,
    IonContent,
    IonFooter,
    IonProgressBar,
    IonRefresher,
    IonRefresherContent,
    IonToolbar,
    ListSkeleton,
    ListState,
    ManageSegment,
    PageHeader,
    PaymentSegment,
    PromotionSegment,
    SaleSegment,
    Translations,
    TranslatePipe,
  ],
  providers: [ShopEditor, ShopLists],
  templateUrl: './shop-editor-page.html',
  styleUrl: '../fields/editor-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopEditorPage implements OnInit {
  protected readonly editor = inject(ShopEditor);

  protected readonly segments = computed(() =>
    segments.filter(({ id }) => id !== 'manage' || (!this.editor.isNew && this.editor.isManager())),
  );

  protected readonly doRefresh = pullToRefresh(async (event) => {
    await this.editor.refresh();
    await (event.target as HTMLIonRefresherElement).complete();
  });

  ngOnInit(): void {
    void this.editor.open();
  }

  ionViewWillEnter(): void {
    this.editor.endPlaceChoice();
  }
}
