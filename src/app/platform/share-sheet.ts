import { Injectable, inject } from '@angular/core';

import { Shell } from './shell';

/** The device's own sheet of ways to pass something on. */
@Injectable({ providedIn: 'root' })
export class ShareSheet {
  readonly isThere = inject(Shell).isNative;

  async open(text: string, file?: string): Promise<void> {
    const { Share } = await import('@capacitor/share');
    await Share.share({ text, ...(file && { files: [await localCopy(file)] }) });
  }
}

/** The sheet takes only files of the device. */
async function localCopy(url: string): Promise<string> {
  if (!url.startsWith('http')) return url;
  const { Directory, Filesystem } = await import('@capacitor/filesystem');
  const answer = await fetch(url);
  if (!answer.ok) throw new Error(`No picture at ${url}`);
  const content = await answer.blob();
  const data = await new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve((reader.result as string).split(',')[1]);
    reader.onerror = () => reject(reader.error!);
    reader.readAsDataURL(content);
  });
  const [ending] = /(?<=\/)\w+/.exec(content.type) ?? ['jpg'];
  const { uri } = await Filesystem.writeFile({ path: `share.${ending}`, data, directory: Directory.Cache });
  return uri;
}
