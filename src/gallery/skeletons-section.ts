import { ChangeDetectionStrategy, Component } from '@angular/core';

import { skeletons } from '@/shared/lists/skeleton-shapes';
import { SharedModule } from '@/shared/shared-module';

import { Piece } from './piece';

@Component({
  selector: 'app-skeletons-section',
  imports: [SharedModule, Piece],
  template: `
    @for (type of types; track type) {
      <app-piece [name]="type" [bare]="true">
        <app-list-skeleton [type]="type" [cardArray]="[3, 4]" [cardListArray]="[3]" />
      </app-piece>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SkeletonsSection {
  protected readonly types = Object.keys(skeletons);
}
