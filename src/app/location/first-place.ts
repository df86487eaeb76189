import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { LocationEventService } from '@/core/events/location-event-service';
import { isPlace } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { Shell } from '@/platform/shell';

import { LocationService } from './location-service';

/** Takes the phone's position as the delivery address until somebody chooses one. */
@Injectable({ providedIn: 'root' })
export class FirstPlace {
  private readonly events = inject(LocationEventService);
  private readonly location = inject(LocationService);
  private readonly shell = inject(Shell);
  private readonly userService = inject(UserService);
  private inBrowser?: Promise<void>;

  /**
   * For pages that need the position now: the start-up asks later. In the native app the start-up first explains why,
   * so nothing happens here.
   */
  findAtOnce(): void {
    if (!this.shell.isNative) void this.find();
  }

  find(): Promise<void> {
    return this.shell.isNative ? this.search() : (this.inBrowser ??= this.search());
  }

  private async search(): Promise<void> {
    const { isLocating } = this.events;
    if (isPlace(await this.userService.getOrderShip())) return;
    isLocating.set(true);
    // If the browser's question stays open, people can choose an address meanwhile.
    const patience = setTimeout(() => isLocating.set(false), 8000);
    try {
      const place = await firstValueFrom(this.location.getPositionAndAddress());
      // Finding the address takes a while, and a choice made meanwhile stands.
      if (isPlace(await this.userService.getOrderShip())) return;
      await this.events.publishAddressFound(place);
    } catch (error) {
      console.info('no position for a first address', error);
    } finally {
      clearTimeout(patience);
      isLocating.set(false);
    }
  }
}
