import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';

import { MapArea, MapCamera, MapMarker } from '@/platform/map-view';
import { AppMap } from '@/shared/map/map';

import { Piece } from './piece';

const middle = { lat: 16.0617, lng: 108.235 };
const dots = Array.from({ length: 30 }, (_, i): MapMarker => {
  const turn = i * 2.4;
  return {
    id: i,
    lat: middle.lat + Math.cos(turn) * i * 0.0006,
    lng: middle.lng + Math.sin(turn) * i * 0.0006,
    picture: 'svg/restaurant-outline.svg',
    width: 28,
    height: 28,
    info: [{ strong: `Shop ${i + 1}` }, 'Bạch Đằng'],
  };
});

@Component({
  selector: 'app-map-section',
  imports: [AppMap, Piece],
  template: `
    <app-piece name="app-map">
      <p>
        <button class="chip" type="button" (click)="camera.set(home())">Centre</button>
        <button class="chip" type="button" (click)="step()">Walk</button>
        <button class="chip" type="button" (click)="clustered.set(!clustered())">Clusters</button>
        <output>{{ said() }}</output>
      </p>
      <div>
        <app-map
          [camera]="camera()"
          [markers]="markers()"
          [areas]="areas"
          [clustered]="clustered()"
          (mapClick)="said.set('click ' + $event.lat.toFixed(4))"
          (dragEnd)="said.set('drag ' + $event.lat.toFixed(4))"
          (markerClick)="said.set('marker ' + $event)"
        />
      </div>
    </app-piece>
  `,
  styles: `
    div {
      height: 420px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapSection {
  protected readonly home = (): MapCamera => ({ ...middle, zoom: 15, time: 500 });
  protected readonly camera = signal(this.home());
  protected readonly clustered = signal(false);
  protected readonly said = signal('');
  private readonly steps = signal(0);
  protected readonly markers = computed(() =>
    dots.map((dot, i) => (i ? dot : { ...dot, lat: dot.lat + this.steps() * 0.002 })),
  );
  protected readonly areas: MapArea[] = [
    {
      id: 1,
      color: '#83c3f8',
      path: [
        { lat: 16.055, lng: 108.23 },
        { lat: 16.066, lng: 108.231 },
        { lat: 16.064, lng: 108.243 },
      ],
    },
  ];

  protected step(): void {
    this.steps.update((steps) => steps + 1);
  }
}
