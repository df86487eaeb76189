import { Injectable, inject } from '@angular/core';

import { Shell } from './shell';

export type PictureSource = 'album' | 'camera';

/** One picture of the device, from its album or taken now. */
@Injectable({ providedIn: 'root' })
export class DeviceCamera {
  private readonly shell = inject(Shell);

  /** The address of a file of the device; rejects when the person takes none. */
  async picture(source: PictureSource): Promise<string> {
    const { Camera } = await import('@capacitor/camera');
    const shape = {
      quality: this.shell.isAndroid ? 75 : 50,
      targetWidth: 600,
      targetHeight: 800,
      correctOrientation: true,
    };
    const photo =
      source === 'album'
        ? (await Camera.chooseFromGallery(shape)).results[0]
        : await Camera.takePhoto({ ...shape, saveToGallery: false });
    if (!photo?.webPath) throw new Error('No picture.');
    return photo.webPath;
  }
}
