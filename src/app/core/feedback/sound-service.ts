import { Injectable, inject } from '@angular/core';

import { NativeAudio } from '@/platform/audio';
import { HapticType, Haptics } from '@/platform/haptics';
import { Shell } from '@/platform/shell';

import { SettingStorage } from '../storage/setting-storage';

const nativeSounds = {
  foreground_order_ko: 1,
  normal: 1,
  pull: 0.2,
  pull_finish: 0.2,
  message: 0.2,
  selection_light: 0.2,
  error: 0.2,
};

export type NativeSound = keyof typeof nativeSounds;

/**
 * Haptic taps and system sounds on the device, sounds for orders and messages in the browser.
 * Both obey the user's settings; no failure of theirs reaches the caller.
 */
@Injectable({ providedIn: 'root' })
export class SoundService {
  private readonly shell = inject(Shell);
  private readonly audio = inject(NativeAudio);
  private readonly haptics = inject(Haptics);
  private readonly settings = inject(SettingStorage);
  private webSounds: HTMLAudioElement[] = [];

  /** Loads the sounds of the device; a sound that fails to load stays silent. */
  async init(): Promise<boolean> {
    if (!this.shell.isNative) return false;
    await Promise.allSettled(
      Object.entries(nativeSounds).map(([id, volume]) => this.audio.preload(id, `assets/audio/${id}.mp3`, volume)),
    );
    return true;
  }

  playPull() {
    return this.feedback(1, 'selection_light');
  }

  playPullFinish() {
    return this.feedback(1, 'selection_light');
  }

  playMessage() {
    return this.feedback(1, 'message');
  }

  playSelection() {
    return this.feedback(3, 'selection_light');
  }

  playError() {
    return this.feedback(3, 'error');
  }

  playWebOrderSound() {
    return this.playWeb('/assets/audio/foreground_order_web_ko.mp3');
  }

  playWebNormalSound() {
    return this.playWeb('/assets/audio/normal.mp3');
  }

  stopSound(): void {
    if (this.shell.isNative) return;
    for (const sound of this.webSounds) sound.pause();
    this.webSounds = [];
  }

  private async playWeb(file: string): Promise<void> {
    if (this.shell.isNative || (await this.settings.getDisabledForeSound())) return;
    const sound = new Audio(file);
    sound.onended = () => (this.webSounds = this.webSounds.filter((other) => other !== sound));
    this.webSounds.push(sound);
    await new Promise((resolve) => setTimeout(resolve, 300));
    // Stopped before it began.
    if (!this.webSounds.includes(sound)) return;
    sound.muted = false;
    await sound.play().catch((error: unknown) => console.info('The browser refused a sound:', error));
  }

  private async feedback(type: HapticType, sound: NativeSound): Promise<void> {
    if (!this.shell.isNative) return;
    try {
      if (await this.settings.getDisabledAppSound()) return;
      if (this.shell.isIos) await (sound === 'error' ? this.haptics.notifyError() : this.haptics.impactLight());
      else await this.androidFeedback(type, sound);
    } catch {
      // Feedback that fails is no feedback.
    }
  }

  private async androidFeedback(type: HapticType, sound: NativeSound): Promise<void> {
    const { haptic, acoustic } = await this.haptics.settings();
    if (haptic) await this.haptics.perform(type);
    else if (acoustic) await this.haptics.click();
    else if (!(await this.settings.getDisabledForeSound()) && (await this.audio.ringerMode()) === 'NORMAL') {
      await this.audio.play(sound);
    }
  }
}
