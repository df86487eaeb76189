import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import { SkeletonOptions, shapesOf } from './skeleton-shapes';

const fourteenCards = Array.from({ length: 14 }, () => 5);

/** Grey shapes in the place and size of what comes, so that nothing jumps when it does. */
@Component({
  selector: 'app-list-skeleton',
  imports: [NgTemplateOutlet],
  template: `
    <ng-container *ngTemplateOutlet="some; context: { $implicit: shapes() }" />

    <ng-template #some let-shapes>
      @for (shape of shapes; track $index) {
        @switch (shape.kind) {
          @case ('bar') {
            <i
              class="bar"
              [class]="'' + shape.size"
              [class.end]="shape.end"
              [class.center]="shape.center"
              [style.width.%]="shape.width"
              [style.height.px]="+shape.size || null"
            ></i>
          }
          @case ('box') {
            <i
              class="box"
              [class.center]="shape.center"
              [class.bleed]="!shape.width && !shape.round"
              [style.width.px]="shape.width"
              [style.height.px]="shape.height"
              [style.borderRadius.px]="shape.round"
            ></i>
          }
          @case ('row') {
            <div class="abreast">
              @for (part of shape.parts; track $index) {
                <div [style.flex]="part.span === undefined ? 'none' : part.span || 1">
                  <ng-container *ngTemplateOutlet="some; context: { $implicit: part.of }" />
                </div>
              }
            </div>
          }
          @case ('card') {
            <div class="card"><ng-container *ngTemplateOutlet="some; context: { $implicit: shape.of }" /></div>
          }
          @case ('rule') {
            <hr />
          }
          @default {
            <i [class]="shape.kind" [style.height.px]="shape.height"></i>
          }
        }
      }
    </ng-template>
  `,
  styleUrl: './list-skeleton.scss',
  host: { 'aria-hidden': 'true', '[class.cards]': 'isCards()', '[style.--span]': 'span()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListSkeleton {
  readonly type = input<string | null>();
  readonly hideTitle = input(false);
  readonly cardArray = input<number[]>(fourteenCards);
  readonly cardListArray = input<number[]>(fourteenCards);
  readonly size = input(4);

  private readonly widths = Array.from({ length: 10 }, () => Math.round(40 + 40 * Math.random()));
  protected readonly isCards = computed(() => !!this.type()?.startsWith('line-card'));
  protected readonly span = computed(() => (this.type() === 'line-card' ? this.size() : 4));
  protected readonly shapes = computed(() => {
    const options: SkeletonOptions = {
      hideTitle: this.hideTitle(),
      cardArray: this.cardArray(),
      cardListArray: this.cardListArray(),
      size: this.size(),
      widths: this.widths,
    };
    return shapesOf(this.type(), options);
  });
}
