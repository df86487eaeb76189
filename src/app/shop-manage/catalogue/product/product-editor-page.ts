import { ChangeDetectionStrategy, Component, OnInit, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';

import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { ListState } from '@/shared/lists/list-state';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';

import { EditorTabs } from '../fields/editor-tabs';
import { SwitchField } from '../fields/switch-field';
import { Translations } from '../translations/translations';
import { ProductBase } from './product-base';
import { ProductEditor, Segment } from './product-editor';
import { ProductOptionEditor } from './product-option';

const segments: { id: Segment; text: string }[] = [
  { id: 'base', text: '기본정보' },
  { id: 'option', text: '옵션설정' },
  { id: 'translation', text: '언어' },
  { id: 'admin', text: '관리자' },
];

/** A dish as its shop keeps it, and where a new one begins. */
@Component({
  selector: 'app-product',
  imports: [
    EditorTabs,
    IonContent,
    IonFooter,
    IonRefresher,
    IonRefresherContent,
    IonToolbar,
    ListSkeleton,
    ListState,
    PageHeader,
    ProductBase,
    ProductOptionEditor,
    SwitchField,
    Translations,
    TranslatePipe,
  ],
  providers: [ProductEditor],
  templateUrl: './product-editor-page.html',
  styleUrl: '../fields/editor-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductEditorPage implements OnInit {
  protected readonly editor = inject(ProductEditor);
  protected readonly segments = computed(() =>
    segments.filter(({ id }) => id !== 'admin' || this.editor.page.isManager()),
  );

  protected readonly doRefresh = pullToRefresh(async (event) => {
    await this.editor.refresh();
    await (event.target as HTMLIonRefresherElement).complete();
  });

  ngOnInit(): void {
    void this.editor.open();
  }
}
