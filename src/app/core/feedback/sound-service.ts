import { Injectable, inject } from '@angular/core';

import { NativeAudio } from '@/platform/audio';
import { HapticType, Haptics } from '@/platform/haptics';
import { atNextTap } from '@/platform/next-tap';
import { Shell } from '@/platform/shell';

import { SettingStorage } from '../storage/setting-storage';
import { ToastService } from './toast-service';

const nativeSounds = {
  foreground_order_ko: 1,
  normal: 1,
  pull: 0.2,
  pull_finish: 0.2,
  message: 0.2,
  selection_light: 0.2,
  error: 0.2,
};

/** A hundredth of a second of silence, to test whether the browser allows sounds. */
const silence = `data:audio/wav;base64,UklGRnQAAABXQVZFZm10IBAAAAABAAEAQB8AAEAfAAABAAgAZGF0YVAAAACA${'gICA'.repeat(26)}gA==`;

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
  private readonly toasts = inject(ToastService);
  private readonly webSounds = {
    order: this.webSound('foreground_order_web_ko'),
    normal: this.webSound('normal'),
  };
  private readonly due = new Set<HTMLAudioElement>();
  private isRefused = false;

  constructor() {
    if (!this.shell.isNative) void this.loadAtNextTap();
  }

  /** Loads the sounds that the app will play; one that fails to load stays silent. */
  async init(): Promise<boolean> {
    if (!this.shell.isNative) {
      await this.loadAtNextTap();
      return false;
    }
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
    return this.playWeb(this.webSounds.order);
  }

  playWebNormalSound() {
    return this.playWeb(this.webSounds.normal);
  }

  /** Tests whether the browser allows sounds, and else asks for a tap. */
  async tryWebSound(): Promise<void> {
    if (!this.shell.isNative && !(await this.settings.getDisabledForeSound())) await this.play(new Audio(silence));
  }

  stopSound(): void {
    if (this.shell.isNative) return;
    this.due.clear();
    for (const sound of Object.values(this.webSounds)) sound.pause();
  }

  /** Safari plays only sounds that were loaded during a tap, so each keeps its one player. */
  private async loadAtNextTap(): Promise<void> {
    if (await this.settings.getDisabledForeSound()) return;
    atNextTap(() => Object.values(this.webSounds).forEach((sound) => sound.load()));
  }

  private webSound(name: string): HTMLAudioElement {
    // Safari plays no sounds that come from a service worker.
    const sound = new Audio(`/assets/audio/${name}.mp3?ngsw-bypass`);
    sound.preload = 'none';
    return sound;
  }

  private async playWeb(sound: HTMLAudioElement): Promise<void> {
    if (this.shell.isNative || (await this.settings.getDisabledForeSound())) return;
    this.due.add(sound);
    await new Promise((resolve) => setTimeout(resolve, 300));
    // Stopped before it began.
    if (!this.due.delete(sound)) return;
    sound.currentTime = 0;
    await this.play(sound);
  }

  private async play(sound: HTMLAudioElement): Promise<void> {
    try {
      await sound.play();
    } catch (error) {
      console.info('The browser refused a sound:', error);
      if ((error as Error).name === 'NotAllowedError') await this.askForTap();
    }
  }

  /** Before the first tap browsers play nothing, also after a reload for a new version. */
  private async askForTap(): Promise<void> {
    if (this.isRefused) return;
    this.isRefused = true;
    const tapped = new Promise<void>((resolve) => atNextTap(resolve));
    const band = await this.toasts.stayingToast('지금은 알림음이 울리지 않습니다', '화면을 한 번 누르면 다시 울립니다');
    await tapped;
    this.isRefused = false;
    if (band) await band.dismiss();
  }

  private async feedback(type: HapticType, sound: NativeSound): Promise<void> {
    if (!this.shell.isNative) return;
    try {
      if (await this.settings.getDisabledAppSound()) return;
      if (this.shell.isIos) await (sound === 'error' ? this.haptics.notifyError() : this.haptics.impactLight());
      else await this.androidFeedback(type, sound);
    } catch {
      // Then there is no feedback.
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
