import { Injectable, inject } from '@angular/core';

import { Shell } from './shell';

export type PictureSource = 'album' | 'camera';

/** One picture of the device, from its album or taken now. */
@Injectable({ providedIn: 'root' })
export class DeviceCamera {
  private readonly shell = inject(Shell);

  /** The address of a file of the device; rejects when the person takes none. */
  async picture(source: PictureSource): Promise<string> {
    const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera');
    const photo = await Camera.getPhoto({
      quality: this.shell.isAndroid ? 75 : 50,
      width: 600,
      height: 800,
      correctOrientation: true,
      saveToGallery: false,
      resultType: CameraResultType.Uri,
      source: source === 'album' ? CameraSource.Photos : CameraSource.Camera,
    });
    if (!photo.webPath) throw new Error('No picture.');
    return photo.webPath;
  }
}
