import { Injectable, Injector, inject } from '@angular/core';
import type { AlertController } from '@ionic/angular/alert-controller';
import { TranslateService } from '@ngx-translate/core';

import { secondTap } from '../second-tap';

type AlertOptions = NonNullable<Parameters<AlertController['create']>[0]>;
type Alert = Awaited<ReturnType<AlertController['create']>>;
type AlertButton = Exclude<NonNullable<AlertOptions['buttons']>[number], string>;

/** A handler that answers false keeps its alert open, with what was typed. */
type Answer = boolean | void | Promise<boolean | void>;

export interface RadioChoice<T = unknown> {
  label: string;
  type: 'radio';
  value: T;
  checked?: boolean;
}

/** Runs the handler once: Enter held down, or a double tap, would press the button again while the alert closes. */
function takenOnce({ handler, ...button }: AlertButton): AlertButton {
  if (!handler) return button;
  let isTaken = false;
  return {
    ...button,
    handler: async (values: unknown) => {
      if (isTaken) return false;
      isTaken = true;
      let answer: unknown = false;
      try {
        answer = await handler(values);
      } finally {
        isTaken = answer !== false;
      }
      return answer as boolean | void;
    },
  };
}

/** Questions over the screen. Texts are translation keys. Each operation resolves once its alert is shown. */
@Injectable({ providedIn: 'root' })
export class AlertService {
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);
  private readonly coming = new Map<string, Promise<Alert>>();

  confirm(
    header: string,
    handler: () => Answer,
    message = '',
    confirmText = '확인',
    cancelText?: string,
    cancelHandler?: () => Answer,
  ) {
    return this.show(header, message, [
      this.cancelButton(cancelText, cancelHandler),
      { text: this.text(confirmText), cssClass: 'alert-primary', handler },
    ]);
  }

  /** Stays until it is answered: neither a tap beside it nor a link takes it away. */
  decide(header: string, handler: () => Answer, message = '', confirmText = '확인', cancelText?: string) {
    const confirm = { text: this.text(confirmText), cssClass: 'alert-primary', handler };
    return this.show(header, message, [this.cancelButton(cancelText), confirm], [], false);
  }

  /** For questions that come by themselves: at first, taps still go to the page below. */
  async offer(header: string, handler: () => Answer, message: string, confirmText: string) {
    const buttons = [this.cancelButton(), { text: this.text(confirmText), cssClass: 'alert-primary', handler }];
    const alert = await this.create(header, message, buttons);
    alert.style.pointerEvents = 'none';
    await alert.present();
    setTimeout(() => (alert.style.pointerEvents = ''), secondTap);
    return alert;
  }

  confirmOk(header: string, handler: () => Answer, message = '', buttonText = '확인') {
    return this.show(header, message, [{ text: this.text(buttonText), cssClass: 'alert-primary', handler }]);
  }

  promptNumber(
    header: string,
    handler: (values: { price1: string }) => Answer,
    message = '',
    confirmText = '',
    placeholder = '',
    value?: number | string,
  ) {
    const { attributes, ...input } = this.input(placeholder, header || message);
    // A text field, since one for numbers reads "1.250.000" as 1.
    return this.show(header, message, this.promptButtons(confirmText, handler), [
      {
        ...input,
        attributes: { ...attributes, inputmode: 'decimal' },
        name: 'price1',
        type: 'text',
        value: String(value ?? ''),
      },
    ]);
  }

  prompt(
    header: string,
    handler: (values: { name1: string }) => Answer,
    message = '',
    confirmText = '',
    placeholder = '',
    autocapitalize: 'sentences' | 'off' = 'sentences',
  ) {
    const { attributes, ...input } = this.input(placeholder, header || message);
    return this.show(header, message, this.promptButtons(confirmText, handler), [
      { ...input, attributes: { ...attributes, autocapitalize }, name: 'name1', type: 'text' },
    ]);
  }

  promptRadio<T>(
    header: string,
    handler: (value: T) => Answer,
    message = '',
    confirmText = '',
    choices: RadioChoice<T>[] = [],
  ) {
    return this.show(header, message, this.promptButtons(confirmText, handler), choices);
  }

  private input(placeholder: string, name: string) {
    return { placeholder: this.text(placeholder), attributes: { 'aria-label': this.text(placeholder || name) } };
  }

  private promptButtons<T>(confirmText: string, handler: (values: T) => Answer): AlertButton[] {
    return [this.cancelButton(), { text: this.text(confirmText || '확인'), cssClass: 'alert-danger', handler }];
  }

  private cancelButton(text = '취소|단추', handler?: () => Answer): AlertButton {
    return { text: this.text(text), role: 'cancel', cssClass: 'alert-quiet', handler };
  }

  /** A second tap gets the alert that is still opening. */
  private show(
    header: string,
    message: string,
    buttons: AlertButton[],
    inputs: AlertOptions['inputs'] = [],
    backdropDismiss = true,
  ) {
    const question = `${header}\n${message}`;
    const known = this.coming.get(question);
    if (known) return known;
    const alert = this.present(header, message, buttons, inputs, backdropDismiss).finally(() =>
      this.coming.delete(question),
    );
    this.coming.set(question, alert);
    return alert;
  }

  /** Ignores taps at first: the second half of a double tap is no answer. */
  private async present(...question: Parameters<AlertService['create']>) {
    const alert = await this.create(...question);
    alert.classList.add('settling');
    setTimeout(() => alert.classList.remove('settling'), secondTap);
    await alert.present();
    return alert;
  }

  private async create(
    header: string,
    message: string,
    buttons: AlertButton[],
    inputs: AlertOptions['inputs'] = [],
    backdropDismiss = true,
  ) {
    // Loaded on first use, as no first screen shows an alert.
    const { AlertController } = await import('@ionic/angular/alert-controller');
    return this.injector.get(AlertController).create({
      header: this.text(header) || undefined,
      message: this.text(message) || undefined,
      cssClass: 'app-alert',
      // Screen readers call an alert by its header, or by its message if there is none.
      htmlAttributes: header ? {} : { 'aria-label': this.text(message) },
      inputs,
      backdropDismiss,
      buttons: buttons.map(takenOnce),
    });
  }

  text(key: string) {
    return key ? (this.translate.instant(key) as string) : '';
  }
}
