import { HttpParams } from '@angular/common/http';
import { Injectable } from '@angular/core';

import { decodedValue } from '@/core/device/link-target';
import { localIso } from '@/core/format/local-iso';

import { youtubeFrame } from './frames';

/** How a number reads after its calling code, in three groups. */
const phoneGroups: Record<string, [string, string, string]> = {
  82: ['1[01679]', '\\d{4}', '\\d{4}'],
  84: ['\\d{2}', '\\d{3,4}', '\\d{4}'],
  63: ['9\\d{2}', '\\d{3}', '\\d{4}'],
  1: ['\\d{3}', '\\d{3}', '\\d{4}'],
  64: ['\\d{1,2}', '\\d{3,4}', '\\d{4}'],
  81: ['\\d{1,2}', '\\d{3,4}', '\\d{4}'],
  86: ['1\\d{2}', '\\d{4}', '\\d{4}'],
  66: ['\\d{2}', '\\d{3}', '\\d{4}'],
  60: ['1\\d', '\\d{3,4}', '\\d{4}'],
  62: ['8[1-9]\\d?', '\\d{3,4}', '\\d{4}'],
  856: ['20\\d', '\\d{3,4}', '\\d{4}'],
  49: ['1\\d{2}', '\\d{3,4}', '\\d{4}'],
  65: ['8\\d', '\\d{3}', '\\d{4}'],
  855: ['1\\d{1,2}', '\\d{3,4}', '\\d{4}'],
  61: ['4\\d', '\\d{3}', '\\d{3}'],
  95: ['9\\d', '\\d{3}', '\\d{4}'],
};
const phonePatterns = Object.entries(phoneGroups).map(
  ([code, groups]) => new RegExp(`^(${code})(${groups.join(')(')})$`),
);

const youtubeId = /(?:youtube(?:-nocookie)?\.com\/(?:(?:embed|v|e)\/|\S*[?&]v=)|youtu\.be\/)([\w-]{11})(?![\w-])/;

/** Conversions of texts and parameters. */
@Injectable({ providedIn: 'root' })
export class Transform {
  /** A chat message without its markup, for sharing and copying. */
  formatBody(text: string): string {
    return text.replace(/<[^>]*>/g, ' ');
  }

  getQueryStringParams(address: string): Record<string, string> {
    return Object.fromEntries(
      [...address.matchAll(/[?&]([^=&?]+)=([^&]*)/g)].map(([, name, value]) => [name, decodedValue(value)]),
    );
  }

  /** `{ filterUserId: 7 }` becomes `filter_user_id=7`; what isn't set is not sent. */
  getHttpParamsByQueryParams(query: Record<string, string | number | boolean | null | undefined>): HttpParams {
    const fromObject: Record<string, string | number | boolean> = {};
    for (const [key, value] of Object.entries(query)) {
      if (value != null) {
        fromObject[key.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`).replace(/^_/, '')] = value;
      }
    }
    return new HttpParams({ fromObject });
  }

  /** Digits with their calling code: "84901234567" reads "+84 90 123 4567". */
  formatPhoneE164ToReadable(digits: string): string {
    for (const pattern of phonePatterns) {
      const groups = pattern.exec(digits);
      if (groups) return `+${groups.slice(1).join(' ')}`;
    }
    return `+${digits}`;
  }

  getMinuteText(seconds: number): string {
    return `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`;
  }

  toIsoString(date: string | null | undefined): string | undefined {
    return localIso(date);
  }

  getFirstWord(text: string): string {
    return text.split(' ', 1)[0];
  }

  /** Fills a form that is about to be sent to another site. */
  appendInputField(form: HTMLFormElement, fields: { name: string; value?: string | number | null }[]): void {
    for (const { name, value } of fields) {
      let input = form.elements.namedItem(name) as HTMLInputElement | null;
      if (!input) {
        input = form.ownerDocument.createElement('input');
        input.type = 'hidden';
        input.name = name;
        form.append(input);
      }
      input.value = String(value ?? '');
    }
  }

  youtubeIdFromUrl(address: string | null | undefined): string {
    return youtubeId.exec(address ?? '')?.[1] ?? '';
  }

  /** The address as a frame may show it, or false when it leads anywhere else than to a video of YouTube. */
  youtubeCleanUrl(address: string | null | undefined): string | false {
    if (!address?.includes('http')) return false;
    const clean = address.includes('embed')
      ? address
      : address
          .replace('://m.', '://www.')
          .replace(/watch\?v=/g, 'embed/')
          .replace(/&.*/s, '');
    const id = this.youtubeIdFromUrl(address);
    return youtubeFrame(clean) ?? (id ? `https://www.youtube.com/embed/${id}` : false);
  }
}
