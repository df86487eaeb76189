import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';

import { environment } from '@/core/environment';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { errorInterceptor } from '@/core/http/error-interceptor';
import { DeviceCamera } from '@/platform/camera';
import { DeviceFiles } from '@/platform/device-files';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { Shell } from '@/platform/shell';

import { provideTextsIn } from '../../../testing/texts';
import { FileuploadNativeService } from './fileupload-native-service';

interface Sheet {
  buttons: { text: string; handler?: () => void }[];
}

const picture = vi.fn<DeviceCamera['picture']>();
const dangerTopToast = vi.fn();
const dismiss = vi.fn();
const presentLoading = vi.fn(() => Promise.resolve({ dismiss }));
const createSheet = vi.fn((sheet: Sheet) => Promise.resolve({ ...sheet, present: () => Promise.resolve() }));
const files = {
  list: () =>
    Promise.resolve([
      { name: '1.jpg', uri: 'file:///data/1.jpg' },
      { name: 'notes.txt', uri: 'file:///data/notes.txt' },
    ]),
  delete: vi.fn<DeviceFiles['delete']>(),
};
let service: FileuploadNativeService;
let store: KeyValueStore;

beforeEach(() => {
  vi.resetAllMocks();
  presentLoading.mockResolvedValue({ dismiss });
  createSheet.mockImplementation((sheet) => Promise.resolve({ ...sheet, present: () => Promise.resolve() }));
  files.delete.mockRejectedValue(new Error('no such file'));
  vi.stubGlobal('fetch', () => Promise.resolve(new Response('photo', { headers: { 'content-type': 'image/jpeg' } })));
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([errorInterceptor])),
      provideHttpClientTesting(),
      provideTextsIn('en'),
      { provide: ActionSheetController, useValue: { create: createSheet } },
      { provide: DeviceCamera, useValue: { picture } },
      { provide: DeviceFiles, useValue: files },
      { provide: KeyValueStore, useClass: MemoryStore },
      { provide: LoadingService, useValue: { presentLoading } },
      { provide: Shell, useValue: { isNative: true } },
      { provide: ToastService, useValue: { dangerTopToast } },
    ],
  });
  service = TestBed.inject(FileuploadNativeService);
  store = TestBed.inject(KeyValueStore);
});

afterEach(() => vi.unstubAllGlobals());

const upload = () => vi.waitFor(() => TestBed.inject(HttpTestingController).expectOne(environment.fileUploadUrlV2));

it('hands a conversation the picture that was taken for it', async () => {
  picture.mockResolvedValue('http://localhost/_file_/cache/5.jpeg');
  const taken = vi.fn();
  await service.selectImage(taken);
  createSheet.mock.calls[0][0].buttons.find(({ text }) => text === 'Take photograph')!.handler!();

  const request = await upload();
  const form = request.request.body as FormData;
  expect([...form.keys()]).toEqual(['class', 'file']);
  expect(form.get('class')).toBe('chat-image');
  const { name, type } = form.get('file') as File;
  expect([name, type]).toEqual(['5.jpeg', 'image/jpeg']);

  request.flush({ path: '/uploads/5.jpg', full_url: 'https://pictures/uploads/5.jpg' });
  await vi.waitFor(() => expect(taken).toHaveBeenCalled());
  expect(picture).toHaveBeenCalledWith('camera');
  expect(taken.mock.calls[0][0]).toMatchObject({
    name: '5.jpeg',
    status: 'complete',
    class: 'image',
    url: '/uploads/5.jpg',
    local_server_image_url: 'https://pictures/uploads/5.jpg',
    size: 5,
  });
  expect(dismiss).toHaveBeenCalledOnce();
});

it('uncovers the screen and says so when the upload is cut off, and never covers it without a picture', async () => {
  picture.mockResolvedValueOnce('http://localhost/5.jpeg').mockRejectedValueOnce(new Error('closed'));
  const first = service.takePicture('album');
  const answer = expect(first).rejects.toContain('네트워크');
  (await upload()).error(new ProgressEvent('error'));
  await answer;
  expect(dangerTopToast).toHaveBeenCalledOnce();
  expect(dismiss).toHaveBeenCalledOnce();

  await expect(service.takePicture('album')).rejects.toThrow('closed');
  expect(presentLoading).toHaveBeenCalledOnce();
});

it.each([
  ['["1.jpg","2.jpg"]', ['file:///data/1.jpg']],
  [null, []],
])('clears the copies that the device keeps (%s)', async (copies, deleted) => {
  if (copies) await store.write('tovelo_images', copies);
  await service.clearImageDataFiles();
  expect(files.delete.mock.calls.flat()).toEqual(deleted);
  expect(await store.keys()).toEqual([]);
});
