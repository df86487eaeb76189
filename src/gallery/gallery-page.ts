import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Type, inject } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

import { CartSection } from './cart-section';
import { ChartsSection } from './charts-section';
import { FeedbackSection } from './feedback-section';
import { FieldsSection } from './fields-section';
import { ListsSection } from './lists-section';
import { LiveSection } from './live-section';
import { MapSection } from './map-section';
import { OrdersSection } from './orders-section';
import { PhotosSection } from './photos-section';
import { PopoversSection } from './popovers-section';
import { SkeletonsSection } from './skeletons-section';
import { StatusSection } from './status-section';
import { UploadSection } from './upload-section';

const sections: Record<string, Type<unknown>> = {
  lists: ListsSection,
  skeletons: SkeletonsSection,
  photos: PhotosSection,
  fields: FieldsSection,
  uploads: UploadSection,
  popovers: PopoversSection,
  cart: CartSection,
  status: StatusSection,
  orders: OrdersSection,
  feedback: FeedbackSection,
  live: LiveSection,
  map: MapSection,
  charts: ChartsSection,
};

/** Every shared piece in its states, to look at in one place: all of them, or one section by its name. */
@Component({
  selector: 'app-gallery-page',
  imports: [IonContent, IonHeader, IonTitle, IonToolbar, NgComponentOutlet, RouterLink],
  template: `
    <ion-header>
      <ion-toolbar><ion-title>Gallery</ion-title></ion-toolbar>
      <nav class="chip-row" aria-label="Sections">
        @for (name of names; track name) {
          <a class="chip" [class.chosen]="name === section" [routerLink]="['/gallery', name]">{{ name }}</a>
        }
      </nav>
    </ion-header>
    <ion-content>
      @for (name of shown; track name) {
        <section>
          <h2 class="section-title">{{ name }}</h2>
          <ng-container *ngComponentOutlet="sections[name]" />
        </section>
      }
    </ion-content>
  `,
  styles: `
    a {
      text-decoration: none;
    }

    ion-content {
      --background: var(--ground);
    }

    h2 {
      padding: var(--space-5) var(--edge) var(--space-3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GalleryPage {
  protected readonly section = inject(ActivatedRoute).snapshot.paramMap.get('section');
  protected readonly sections = sections;
  protected readonly names = Object.keys(sections);
  protected readonly shown = this.names.filter((name) => !this.section || name === this.section);
}
