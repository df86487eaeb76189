import { Injectable } from '@angular/core';

export interface DeviceFile {
  name: string;
  uri: string;
}

/** Pictures that the app keeps in its own folder on the device. */
@Injectable({ providedIn: 'root' })
export class DeviceFiles {
  async list(): Promise<DeviceFile[]> {
    const { Directory, Filesystem } = await import('@capacitor/filesystem');
    const { files } = await Filesystem.readdir({ path: '', directory: Directory.Data });
    return files.filter(({ type }) => type === 'file').map(({ name, uri }) => ({ name, uri }));
  }

  async copy(from: string, name: string): Promise<string> {
    const { Directory, Filesystem } = await import('@capacitor/filesystem');
    return (await Filesystem.copy({ from, to: name, toDirectory: Directory.Data })).uri;
  }

  async delete(path: string): Promise<void> {
    const { Filesystem } = await import('@capacitor/filesystem');
    await Filesystem.deleteFile({ path });
  }

  /** The address by which the web view loads a file of the device. */
  async webAddress(path: string): Promise<string> {
    const { Capacitor } = await import('@capacitor/core');
    return Capacitor.convertFileSrc(path);
  }
}
