import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Params, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { Id } from '@/core/records/common';

import { ManageTodo } from './manage-todo-service';
import { todoOpener } from './todo-opener';

/** A piece of work: what it says, and the page where it is done. */
export interface Waiting {
  id?: Id;
  name: string;
  lines: (string | undefined)[];
  page: string;
  query?: Params;
  /** Has either a status to show, or a to-do with a button that leads to its subject. */
  tag?: { text: string; color: string };
  todo?: ManageTodo;
}

/** Work of one kind, and the page that has all of it. */
export interface WaitingList {
  title: string;
  all: string;
  query?: Params;
  rows: Waiting[];
  /** Colours the title. */
  status?: 'reception' | 'processing';
}

@Component({
  selector: 'app-waiting-card',
  imports: [RouterLink, TranslatePipe],
  template: `
    <div class="head">
      <h2>{{ list().title | translate }}</h2>
      <a class="button text" [routerLink]="list().all" [queryParams]="list().query">{{ '전체보기' | translate }}</a>
    </div>
    <ul class="rows">
      @for (one of list().rows; track one.id) {
        <li class="row">
          <div>
            <a class="cut-2" [routerLink]="one.page" [queryParams]="one.query">{{ one.name }}</a>
            @for (line of one.lines; track $index) {
              @if (line) {
                <p>{{ line | translate }}</p>
              }
            }
          </div>
          @if (one.tag; as tag) {
            <span class="tag" [class]="tag.color">{{ tag.text | translate }}</span>
          }
          @if (one.todo; as todo) {
            @if (todo.type !== 'custom') {
              <button class="button" type="button" (click)="gotoManageTodo(todo)">{{ '이동' | translate }}</button>
            }
          }
        </li>
      } @empty {
        <li class="row muted">{{ '데이터가 없습니다' | translate }}</li>
      }
    </ul>
  `,
  styleUrl: './waiting-card.scss',
  host: { class: 'card', '[class]': 'list().status' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WaitingCard {
  readonly list = input.required<WaitingList>();
  protected readonly gotoManageTodo = todoOpener();
}
