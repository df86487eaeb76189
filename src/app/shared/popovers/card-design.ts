import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';

import { cardLook, expiry, maskedNumber } from './card-texts';

/** A saved payment card; a tap turns it over. */
@Component({
  selector: 'app-card-design',
  template: `
    <button type="button" [class.turned]="isTurned()" [attr.aria-label]="number()" (click)="isTurned.set(!isTurned())">
      <span class="side {{ look().ground }}">
        @if (look().logo; as logo) {
          <img class="brand" [src]="logo" alt="" />
        }
        <span class="number">{{ number() }}</span>
        <span class="below">
          <span><small>Card holder</small>{{ holder() || '**** ****' }}</span>
          <span><small>Expires</small>{{ expires() }}</span>
        </span>
      </span>
      <span class="side back {{ look().ground }}">
        <i class="stripe"></i>
        <span class="panel">***</span>
        <img class="gold" src="assets/images/card/card-brand-empty.png" alt="" />
        @if (look().logo; as logo) {
          <img class="brand" [src]="logo" alt="" />
        }
      </span>
    </button>
  `,
  styleUrl: './card-design.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CardDesign {
  readonly cardNo = input<string | null>();
  readonly cardExp = input<string | null>();
  readonly cardType = input<string | null>();
  readonly holder = input<string>();

  protected readonly isTurned = signal(false);
  protected readonly number = computed(() => maskedNumber(this.cardNo()));
  protected readonly expires = computed(() => expiry(this.cardExp()));
  protected readonly look = computed(() => cardLook(this.cardType()));
}
