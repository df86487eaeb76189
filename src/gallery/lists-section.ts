import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';

import { ModalController } from '@/core/overlays/modal-controller';
import { EmptyState } from '@/shared/lists/empty';
import { SharedModule } from '@/shared/shared-module';

import { openSelectLocale } from '../app/shared/page/open-select-locale';
import { BreadcrumbLink } from '../app/shared/page/trail';
import { Piece } from './piece';

const home = { label: 'Home', href: '/' };
const info = { label: '내정보', href: '/myinfo' };
const board = { label: '대시보드', href: '/ceo-home' };
const page = { label: '주문관리' };

const empties: Record<string, EmptyState | undefined> = {
  'nothing bound': undefined,
  'with a way on': {
    title: '장바구니가 비었어요',
    image_name: 'cart-empty.png',
    button_text: '메뉴 담기',
    button_link: '/',
  },
  'with a second line': {
    title: '진행중인 주문이 없어요',
    subtitle: '주문정보를 가져올수 없어요',
    image_name: 'order-empty.png',
    button_text: '다시가져오기',
    button_event: 'add_comment',
  },
  chat: { title: '진행중인 채팅이 없어요', image_name: 'chat-empty.png' },
  question: { title: '진행중인 문의가 없어요', image_name: 'question-empty.png' },
  location: { title: '주위에 추천 리뷰가 없어요', image_name: 'location-empty.png' },
};

const trails: BreadcrumbLink[][] = [[home, info, board, page], [home, page], [page]];

@Component({
  selector: 'app-lists-section',
  imports: [SharedModule, Piece],
  template: `
    <app-piece name="app-breadcrumb-default" [bare]="true">
      <app-breadcrumb-default [links]="trails[trail()]" />
    </app-piece>
    <app-piece name="">
      <button class="button" type="button" (click)="trail.set((trail() + 1) % trails.length)">Fewer steps</button>
    </app-piece>
    <app-piece name="app-content-header" [bare]="true">
      <app-content-header title="이번 달 등급별 혜택" />
    </app-piece>
    <app-piece name="app-content-header: no rule, with a hint" [bare]="true">
      <app-content-header title="이번 달 등급별 혜택" lines="none" [isRankProductPopover]="true" />
    </app-piece>
    <app-piece name="app-select-locale-modal">
      <button class="button" type="button" (click)="chooseLanguage()">Language: {{ choice() }}</button>
    </app-piece>
    <app-piece name="app-require-login" [bare]="true"><app-require-login /></app-piece>
    @for (empty of empties; track empty[0]) {
      <app-piece [name]="'app-empty: ' + empty[0]" [bare]="true">
        @if (empty[1]; as state) {
          <app-empty [empty]="state" (AddComment)="comments.set(comments() + 1)" />
        } @else {
          <app-empty />
        }
      </app-piece>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListsSection {
  private readonly modals = inject(ModalController);

  protected readonly empties = Object.entries(empties);
  protected readonly trails = trails;
  protected readonly trail = signal(0);
  protected readonly choice = signal('none yet');
  protected readonly comments = signal(0);

  protected async chooseLanguage(): Promise<void> {
    const { data } = await openSelectLocale(this.modals);
    this.choice.set(data?.state ?? 'left beside');
  }
}
