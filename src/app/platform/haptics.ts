import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

/** Android's haptic feedback constants: virtual key, keyboard tap. */
export type HapticType = 1 | 3;

/** Vibrations of the device. Does nothing in the browser. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (inject(Shell).isNative ? new DeviceHaptics() : new NoHaptics()),
})
export abstract class Haptics {
  /** iOS: a light tap. */
  abstract impactLight(): Promise<void>;
  /** iOS: the pattern that says "wrong". */
  abstract notifyError(): Promise<void>;
  /** Android: which feedback the device's owner has switched on. */
  abstract settings(): Promise<{ haptic: boolean; acoustic: boolean }>;
  /** Android: the system's own feedback of a kind. */
  abstract perform(type: HapticType): Promise<void>;
  /** Android: the system's click sound. */
  abstract click(): Promise<void>;
}

class NoHaptics extends Haptics {
  async impactLight() {}
  async notifyError() {}
  settings() {
    return Promise.resolve({ haptic: false, acoustic: false });
  }
  async perform() {}
  async click() {}
}

interface FeedbackPlugin {
  settings(): Promise<{ haptic: boolean; acoustic: boolean }>;
  haptic(options: { type: HapticType }): Promise<void>;
  click(): Promise<void>;
}

class DeviceHaptics extends Haptics {
  private readonly feedback = nativePlugin<FeedbackPlugin>('DeviceFeedback');

  async impactLight() {
    const { Haptics, ImpactStyle } = await import('@capacitor/haptics');
    await Haptics.impact({ style: ImpactStyle.Light });
  }

  async notifyError() {
    const { Haptics, NotificationType } = await import('@capacitor/haptics');
    await Haptics.notification({ type: NotificationType.Error });
  }

  async settings() {
    const plugin = await this.feedback();
    return plugin.settings();
  }

  async perform(type: HapticType) {
    const plugin = await this.feedback();
    await plugin.haptic({ type });
  }

  async click() {
    const plugin = await this.feedback();
    await plugin.click();
  }
}
