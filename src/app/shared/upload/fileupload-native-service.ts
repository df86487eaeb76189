import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';
import { TranslateService } from '@ngx-translate/core';
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@/core/environment';
import { Failures } from '@/core/feedback/failures';
import { LoadingService } from '@/core/feedback/loading-service';
import { StorageService } from '@/core/storage/storage-service';
import { DeviceCamera, PictureSource } from '@/platform/camera';
import { DeviceFiles } from '@/platform/device-files';
import { Shell } from '@/platform/shell';

import { UploadFile } from './upload-file';

interface UploadAnswer {
  path: string;
  full_url: string;
}

const copiesKey = 'tovelo_images';
const lastPart = (path: string) => path.slice(path.lastIndexOf('/') + 1);

/** Takes pictures with the device and sends them to the backend. */
@Injectable({ providedIn: 'root' })
export class FileuploadNativeService {
  private readonly actionSheets = inject(ActionSheetController);
  private readonly camera = inject(DeviceCamera);
  private readonly failures = inject(Failures);
  private readonly files = inject(DeviceFiles);
  private readonly http = inject(HttpClient);
  private readonly loadingService = inject(LoadingService);
  private readonly shell = inject(Shell);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);

  async takePicture(source: PictureSource, kind = ''): Promise<UploadFile> {
    return this.send(await this.take(source), kind);
  }

  /** A picture that only the device has yet. */
  async take(source: PictureSource): Promise<UploadFile> {
    const url = await this.camera.picture(source);
    return { uid: String(Date.now()), name: lastPart(url), status: 'uploading', url };
  }

  /** May take longer than the loading overlay stays. A failure is only shown while `isAwaited` says yes. */
  async send(taken: UploadFile, kind = '', isAwaited = () => true): Promise<UploadFile> {
    const loading = await this.loadingService.presentLoading('이미지 업로드 중입니다. 잠시만 기다려주세요');
    try {
      const content = await (await fetch(taken.url!)).blob();
      const file = new File([content], taken.name!, { type: content.type });
      const { path, full_url } = await this.readFile(file, kind);
      return {
        ...taken,
        status: 'complete',
        url: path,
        type: content.type,
        size: content.size,
        local_server_image_url: full_url,
        class: 'image',
        file_path_name: path,
      };
    } catch (error) {
      if (isAwaited()) this.failures.tell(error);
      throw error;
    } finally {
      void loading.dismiss();
    }
  }

  /** Offers album and camera for a picture of a conversation. With `lost`, the caller shows failures itself. */
  selectImage(taken: (file: UploadFile) => void, lost?: () => void): Promise<void> {
    return this.choose(async (source) => {
      const picture = await this.take(source);
      await this.send(picture, 'chat-image', () => !lost).then(taken, lost);
    });
  }

  async choose(take: (source: PictureSource) => Promise<unknown>): Promise<void> {
    const text = (key: string) => this.translate.instant(key) as string;
    const from = (source: PictureSource) => () => {
      take(source).catch((error: unknown) => console.info('no picture', error));
    };
    const sheet = await this.actionSheets.create({
      header: text('이미지 경로 선택'),
      buttons: [
        { text: text('앨범에서 가져오기'), handler: from('album') },
        { text: text('이미지 촬영하기'), handler: from('camera') },
        { text: text('취소|단추'), role: 'cancel' },
      ],
    });
    await sheet.present();
  }

  readFile(file: File, kind = ''): Promise<UploadAnswer> {
    const form = new FormData();
    form.append('class', kind);
    form.append('file', file, file.name);
    return firstValueFrom(this.uploadServer(form));
  }

  uploadServer(form: FormData): Observable<UploadAnswer> {
    return this.http.post<UploadAnswer>(environment.fileUploadUrlV2, form);
  }

  async deleteFile({ name, file_path_name: path }: UploadFile): Promise<void> {
    const copies = await this.copies();
    if (!copies) return;
    await this.storage.set(copiesKey, JSON.stringify(copies.filter((copy) => copy !== name)));
    const folder = path?.slice(0, path.lastIndexOf('/') + 1) ?? '';
    await this.files.delete(folder + name).catch(() => {});
  }

  async clearImageDataFiles(): Promise<void> {
    if (!this.shell.isNative) return;
    for (const { name, uri } of await this.files.list()) {
      if (name.includes('.jpg')) await this.deleteFile({ name, file_path_name: uri, status: 'removed' });
    }
    await this.storage.remove(copiesKey);
  }

  async copyFileToLocalDir(folder: string, name: string, newName: string): Promise<UploadFile> {
    await this.files.copy(`${folder}/${name}`, newName);
    return this.updateStoredImages(newName);
  }

  async updateStoredImages(name: string): Promise<UploadFile> {
    await this.storage.set(copiesKey, JSON.stringify([...((await this.copies()) ?? []), name]));
    const copy = (await this.files.list()).find((file) => file.name === name);
    const address = await this.convertLocalWebServerPathNameForImg(copy?.uri ?? null);
    const content = await (await fetch(address)).blob();
    const { path } = await this.readFile(new File([content], name, { type: content.type }));
    return {
      uid: name,
      name,
      status: 'complete',
      url: path,
      type: content.type,
      size: content.size,
      local_server_image_url: address,
      class: 'image',
      file_path_name: copy?.uri,
    };
  }

  async convertLocalWebServerPathNameForImg(path: string | null): Promise<string> {
    return path === null ? '' : this.files.webAddress(path);
  }

  createFileName = () => `${Date.now()}.jpg`;

  private copies = () => this.storage.getList<string>(copiesKey);
}
