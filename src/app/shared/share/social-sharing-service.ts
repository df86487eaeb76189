import { Injectable, inject } from '@angular/core';

import { environment } from '@/core/environment';
import { SoundService } from '@/core/feedback/sound-service';
import { ShareSheet } from '@/platform/share-sheet';
import { ShellFrame } from '@/platform/shell-frame';

import { stripHtmlTags } from './strip-html-tags';

/** What is passed on: the title above the text, and a link into the app below it. */
export function messageOf(text: string, title = '', path = ''): string {
  return `${title ? `${title}\n\n` : ''}${text}${path ? `\n${environment.appUrl}${path}` : ''}`;
}

/** Passes messages on through the device's share sheet; in the browser each answers false. */
@Injectable({ providedIn: 'root' })
export class SocialSharingService {
  private readonly frame = inject(ShellFrame);
  private readonly sheet = inject(ShareSheet);
  private readonly soundService = inject(SoundService);

  share = (text: string, title = '', _image?: unknown, path = '') => this.open(messageOf(text, title, path));
  shareImage = (text: string, title: string, image: string, path = '') =>
    this.open(messageOf(text, title, path), image);
  shareMessage = (text: string, _title?: string) => this.open(text);
  stripHtmlTags = stripHtmlTags;

  private async open(message: string, image?: string): Promise<boolean> {
    if (!this.sheet.isThere) return false;
    void this.soundService.playSelection();
    try {
      await this.sheet.open(message, image).finally(() => this.frame.redraw());
    } catch (error) {
      console.info('share sheet', error);
    }
    return true;
  }
}
