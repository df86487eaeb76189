import { Injectable, inject } from '@angular/core';

import { BrowserWindow } from '@/platform/browser-window';
import { Launcher, NavigationApp } from '@/platform/launcher';
import { Shell } from '@/platform/shell';

import { Point } from './ride-link';

function directionsLink(end: Point, start?: Point): string {
  const query = new URLSearchParams({
    api: '1',
    travelmode: 'driving',
    layer: 'traffic',
    ...(start && { origin: `${start.lat},${start.lng}` }),
    destination: `${end.lat},${end.lng}`,
  });
  return `https://www.google.com/maps/dir/?${query.toString()}`;
}

/** Directions by car, in whatever leads people on their device. */
@Injectable({ providedIn: 'root' })
export class NavigatorService {
  private readonly browser = inject(BrowserWindow);
  private readonly launcher = inject(Launcher);
  private readonly shell = inject(Shell);

  /** `start` may still have to be found. Without one, a browser leads people from where they are. */
  async goto(start: Point | Promise<Point | undefined>, end: Point): Promise<void> {
    if (!this.shell.isNative) {
      return this.browser.openOutside(Promise.resolve(start).then((from) => directionsLink(end, from)));
    }
    const from = await start;
    if (from) await (this.shell.isIos ? this.gotoIos(from, end) : this.gotoAndroid(from, end));
  }

  gotoAndroid = (start: Point, end: Point) => this.launch(['google_maps'], start, end);
  gotoIos = (start: Point, end: Point) => this.launch(['google_maps', 'apple_maps'], start, end);

  /** Opens the first of these apps that is installed, or lets the person choose. */
  private async launch(wanted: NavigationApp[], start: Point, end: Point): Promise<void> {
    try {
      let app: NavigationApp = 'user_select';
      for (const one of [...wanted].reverse()) if (await this.launcher.hasNavigation(one)) app = one;
      await this.launcher.navigate(app, [end.lat, end.lng], `${start.lat}, ${start.lng}`);
    } catch (error) {
      console.info('navigation', error);
    }
  }
}
