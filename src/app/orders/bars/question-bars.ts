import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { cartOutline } from 'ionicons/icons';

import { Question } from '@/core/records/order';

import { Action, usual } from './action';
import { ActionStrip } from './action-strip';
import { connecting } from './order-state';

/** What a customer can do with an open question to a shop. */
@Component({
  selector: 'app-user-question-actions',
  imports: [ActionStrip],
  template: `<app-action-strip [actions]="actions()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserQuestionActions {
  readonly question = input.required<Question>();
  readonly loading = input(false);

  readonly PresentProductSelectModal = output();
  readonly QuestionEndConfirm = output();
  readonly SendMyLocation = output();

  private readonly connecting = connecting(this.loading);

  protected readonly actions = computed<Action[]>(() => {
    const disabled = this.question().status !== 1 || this.connecting();
    return [
      { ...usual.endQuestion, disabled, act: () => this.QuestionEndConfirm.emit() },
      { text: '메뉴고르기', icon: cartOutline, disabled, act: () => this.PresentProductSelectModal.emit() },
      { ...usual.sendLocation, disabled, act: () => this.SendMyLocation.emit() },
    ];
  });
}

/** The shop can only end it. */
@Component({
  selector: 'app-owner-question-actions',
  imports: [ActionStrip],
  template: `<app-action-strip [actions]="actions()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OwnerQuestionActions {
  readonly question = input.required<Question>();
  readonly loading = input(false);

  readonly QuestionEndConfirm = output();

  private readonly connecting = connecting(this.loading);

  protected readonly actions = computed<Action[]>(() => [
    {
      ...usual.endQuestion,
      disabled: this.question().status !== 1 || this.connecting(),
      act: () => this.QuestionEndConfirm.emit(),
    },
  ]);
}
