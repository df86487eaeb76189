import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  ViewEncapsulation,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  model,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { environment } from '@/core/environment';
import { MapArea, MapCamera, MapFrame, MapId, MapMarker, MapPoint, MapView, openMap } from '@/platform/map-view';
import { Shell } from '@/platform/shell';

import { clusters, isCluster } from './clusters';

/**
 * A map as tall as what holds it:
 *
 *   <app-map [camera]="center()" [markers]="shops()" (markerClick)="show($event)" />
 *
 * A new `camera` record moves the map, also back to a place from which somebody has dragged it away.
 * Markers are told apart by their id: one with a new position walks there. A tap on a marker opens its
 * info window. The code that draws maps loads with the first one.
 */
@Component({
  selector: 'app-map',
  template: `
    <div #place class="map-place"></div>
    <ng-content />
  `,
  host: { '[class.pinned]': 'pinned()' },
  styleUrl: './map.scss',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppMap {
  private readonly language = inject(TranslateService);
  private readonly shell = inject(Shell);
  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');
  private readonly view = signal<MapView | undefined>(undefined);
  private readonly frame = signal<MapFrame | undefined>(undefined);

  readonly camera = input.required<MapCamera>();
  readonly markers = input<MapMarker[]>([]);
  readonly areas = input<MapArea[]>([]);
  /** Markers that would lie over each other become one with their number; a tap on it goes closer. */
  readonly clustered = input(false);
  readonly canDrag = input(true);
  /** A pin in the content stands over the middle and points at what `dragEnd` tells. */
  readonly pinned = input(false);
  /** The marker whose info window is open. */
  readonly opened = model<MapId | undefined>();

  readonly ready = output();
  readonly failed = output();
  readonly mapClick = output<MapPoint>();
  readonly dragStart = output();
  readonly dragEnd = output<MapPoint>();
  readonly markerClick = output<MapId>();

  private readonly clusters = clusters(this.clustered, this.markers);
  private readonly shown = computed(() => this.clusters(this.frame()));

  constructor() {
    let closed = false;
    inject(DestroyRef).onDestroy(() => {
      closed = true;
      this.view()?.close();
    });
    afterNextRender(async () => {
      const camera = this.camera();
      try {
        const view = await openMap(this.place().nativeElement, this.shell.isNative, {
          camera,
          googleKey: environment.googlemapKey,
          tiles: environment.mapTiles.replace('{locale}', this.language.getCurrentLang() ?? 'en'),
          pinned: this.pinned(),
          listener: {
            click: (point) => this.mapClick.emit(point),
            dragStart: () => this.dragStart.emit(),
            dragEnd: (center) => this.dragEnd.emit(center),
            settled: (frame) => this.frame.set(frame),
            markerClick: (id) => this.tapped(id),
            infoClosed: () => this.opened.set(undefined),
          },
        });
        if (closed) return view.close();
        if (this.camera() !== camera) view.move(this.camera());
        this.view.set(view);
        this.ready.emit();
      } catch (error) {
        console.warn(error);
        if (!closed) this.failed.emit();
      }
    });
    let first = true;
    effect(() => {
      const camera = this.camera();
      if (!first) untracked(this.view)?.move(camera);
      first = false;
    });
    effect(() => this.view()?.setMarkers(this.shown()));
    effect(() => this.view()?.setAreas(this.areas()));
    effect(() => this.view()?.allowDragging(this.canDrag()));
    effect(() => this.view()?.openInfo(this.opened()));
  }

  private tapped(id: MapId): void {
    const cluster = this.shown().find((marker) => marker.id === id && isCluster(id));
    if (cluster) {
      const { lat, lng } = cluster;
      this.view()?.move({ lat, lng, zoom: Math.min((this.frame()?.zoom ?? 14) + 2, 18), time: 400 });
      return;
    }
    this.opened.set(id);
    this.markerClick.emit(id);
  }
}
