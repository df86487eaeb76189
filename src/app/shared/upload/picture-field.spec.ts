import { HttpEventType, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, TestRequest, provideHttpClientTesting } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';
import { provideIonicAngular } from '@ionic/angular/provide';

import { environment } from '@/core/environment';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { errorInterceptor } from '@/core/http/error-interceptor';
import { pause } from '@/core/pause';
import { DeviceCamera } from '@/platform/camera';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { Shell } from '@/platform/shell';

import { provideTextsIn } from '../../../testing/texts';
import { FileUpload } from './file-upload';
import { FileuploadNativeService } from './fileupload-native-service';
import { ImageUpload } from './image-upload';
import { UploadFile, isUploading, shownFiles } from './upload-file';

const stored: UploadFile = { id: 7, uid: '7', name: 'menu.jpg', status: 'done', url: '/menu.jpg' };
const png = new File(['picture'], 'soup.png', { type: 'image/png' });
const dangerTopToast = vi.fn();
const warningTopToast = vi.fn();
/** The question for album or camera, answered with "camera" at once. */
const sheet = ({ buttons }: { buttons: { handler(): void }[] }) => ({ present: () => buttons[1].handler() });

/** The list of the record, as the form sends it. */
let files: UploadFile[];
let fixture: ComponentFixture<ImageUpload | FileUpload>;
let page: HTMLElement;
let requests: HttpTestingController;

async function show(
  field: typeof ImageUpload | typeof FileUpload = ImageUpload,
  { isNative = false, limit = 15 } = {},
) {
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideHttpClient(withInterceptors([errorInterceptor])),
      provideHttpClientTesting(),
      provideTextsIn('en'),
      { provide: Shell, useValue: { isNative } },
      { provide: ToastService, useValue: { dangerTopToast, warningTopToast } },
      { provide: ActionSheetController, useValue: { create: sheet } },
      { provide: DeviceCamera, useValue: { picture: () => Promise.resolve('blob:/taken.jpg') } },
      { provide: KeyValueStore, useClass: MemoryStore },
      { provide: LoadingService, useValue: { presentLoading: () => Promise.resolve({ dismiss: vi.fn() }) } },
    ],
  });
  requests = TestBed.inject(HttpTestingController);
  fixture = TestBed.createComponent<ImageUpload | FileUpload>(field);
  if (field === FileUpload) fixture.componentRef.setInput('obj', { files });
  else fixture.componentRef.setInput('files', files);
  fixture.componentRef.setInput('fileList', [...files]);
  fixture.componentRef.setInput('limitCount', limit);
  page = fixture.nativeElement as HTMLElement;
  await fixture.whenStable();
}

async function choose(file: File) {
  const input = page.querySelector('input')!;
  Object.defineProperty(input, 'files', { value: [file], configurable: true });
  input.dispatchEvent(new Event('change'));
  await fixture.whenStable();
}

async function tap(button: string | Element) {
  const target = typeof button === 'string' ? page.querySelector(button)! : button;
  target.dispatchEvent(new MouseEvent('click'));
  await fixture.whenStable();
}

const pictures = () => [...page.querySelectorAll('img')].map((picture) => picture.getAttribute('src'));
const kept = () => files.map(({ name, status }) => `${name} ${status}`);

beforeEach(() => {
  vi.clearAllMocks();
  files = [{ ...stored }];
  URL.createObjectURL = () => 'blob:soup';
  URL.revokeObjectURL = vi.fn();
});

it.each([
  { field: ImageUpload, kind: 'picture' },
  { field: FileUpload, kind: 'obj-image' },
])('sends a picture at once and gives it to the record as "$kind"', async ({ field, kind }) => {
  await show(field);
  await choose(png);
  const upload = requests.expectOne(environment.fileUploadUrl);
  expect(upload.request.headers.get('X-Requested-With')).toBe('XMLHttpRequest');
  expect((upload.request.body as FormData).get('file')).toBe(png);

  upload.event({ type: HttpEventType.UploadProgress, loaded: 30, total: 40 });
  await fixture.whenStable();
  expect(page.querySelector('progress')!.value).toBe(75);
  expect(pictures()).toEqual(['/menu.jpg', 'blob:soup']);
  expect(kept()).toEqual(['menu.jpg done']);

  upload.flush('/uploads/1.png');
  await fixture.whenStable();
  expect(pictures()).toEqual(['/menu.jpg', '/uploads/1.png']);
  expect(files[1]).toMatchObject({
    status: 'complete',
    class: kind,
    url: '/uploads/1.png',
    type: 'image/png',
    size: 7,
  });

  const [removeStored, removeNew] = page.querySelectorAll('.remove');
  await tap(removeNew);
  await tap(removeStored);
  expect(pictures()).toEqual([]);
  expect(kept()).toEqual(['menu.jpg removed']);
});

it.each([
  ['too large', 413, { message: 'Too large.' }, 'Too large.'],
  ['no picture', 422, { message: 'The given data was invalid.' }, '잘못된 값을 입력 하였습니다'],
  ['cut off', 0, null, expect.stringContaining('네트워크')],
  ['answered with nothing', 200, null, expect.stringContaining('네트워크')],
])('says so once when an upload is %s, and leaves both lists as they were', async (_name, status, body, text) => {
  await show();
  await choose(png);
  const upload = requests.expectOne(environment.fileUploadUrl);
  if (status) upload.flush(body, { status, statusText: 'Status' });
  else upload.error(new ProgressEvent('error'));
  await fixture.whenStable();
  expect([...dangerTopToast.mock.calls, ...warningTopToast.mock.calls]).toEqual([[text]]);
  expect(pictures()).toEqual(['/menu.jpg']);
  expect(kept()).toEqual(['menu.jpg done']);
});

it.each([
  [ImageUpload, 'text/html', false],
  [ImageUpload, '', false],
  [ImageUpload, 'image/webp', true],
  [FileUpload, 'image/webp', false],
  [FileUpload, 'image/gif', true],
])('%o takes a file of the type "%s": %s', async (field, type, isTaken) => {
  await show(field);
  await choose(new File(['?'], 'file', { type }));
  expect(requests.match(environment.fileUploadUrl)).toHaveLength(isTaken ? 1 : 0);
  expect(pictures()).toHaveLength(isTaken ? 2 : 1);
  expect(dangerTopToast).toHaveBeenCalledTimes(isTaken ? 0 : 1);
});

it('keeps pictures in the order in which they were chosen, whichever arrives first', async () => {
  await show();
  await choose(new File(['a large picture'], 'front.png', { type: 'image/png' }));
  await choose(png);
  const [front, soup] = requests.match(environment.fileUploadUrl);
  soup.flush('/uploads/2.png');
  front.flush('/uploads/1.png');
  expect(kept()).toEqual(['menu.jpg done', 'front.png complete', 'soup.png complete']);
});

it('ends the upload of a picture that is taken away meanwhile', async () => {
  await show();
  await choose(png);
  const upload = requests.expectOne(environment.fileUploadUrl);
  await tap('li:nth-child(2) .remove');
  upload.event({ type: HttpEventType.UploadProgress, loaded: 30, total: 40 });
  expect(upload.cancelled).toBe(true);
  expect(kept()).toEqual(['menu.jpg done']);
});

it('says nothing when the upload of a picture fails that was taken away', async () => {
  await show();
  await choose(png);
  await tap('li:nth-child(2) .remove');
  requests.expectOne(environment.fileUploadUrl).error(new ProgressEvent('error'));
  expect(dangerTopToast).not.toHaveBeenCalled();
});

it.each([false, true])(
  'offers no picture past the limit, and one again when a picture leaves (native: %s)',
  async (isNative) => {
    await show(FileUpload, { limit: 1, isNative });
    expect(page.querySelector('.add')).toBeNull();
    await tap('.remove');
    expect(page.querySelector('.add')).not.toBeNull();
  },
);

it.each([false, true])('goes on with an upload when the record is loaded again (native: %s)', async (isNative) => {
  vi.stubGlobal('fetch', () => Promise.resolve(new Response('photo', { headers: { 'content-type': 'image/png' } })));
  await show(ImageUpload, { isNative });
  if (isNative) await tap('.add button');
  else await choose(png);
  const address = isNative ? environment.fileUploadUrlV2 : environment.fileUploadUrl;
  const upload = await vi.waitFor(() => requests.expectOne(address));

  files = [{ ...stored, id: 8, name: 'new.jpg' }];
  fixture.componentRef.setInput('files', files);
  fixture.componentRef.setInput('fileList', shownFiles(files, fixture.componentInstance.fileList()));
  await fixture.whenStable();
  expect(pictures()).toHaveLength(2);
  upload.flush(isNative ? { path: 'p', full_url: '/p' } : '/p');
  await vi.waitFor(() => expect(pictures()).toEqual(['/menu.jpg', '/p']));
  expect(kept()).toEqual(['new.jpg done', `${isNative ? 'taken.jpg' : 'soup.png'} complete`]);
  vi.unstubAllGlobals();
});

describe('a picture that was taken with the device', () => {
  const upload = () => vi.waitFor(() => requests.expectOne(environment.fileUploadUrlV2));
  const answer = { path: 'p', full_url: '/p' };

  beforeEach(async () => {
    vi.stubGlobal('fetch', () => Promise.resolve(new Response('photo', { headers: { 'content-type': 'image/jpeg' } })));
    await show(ImageUpload, { isNative: true });
    await tap('.add button');
  });
  afterEach(() => vi.unstubAllGlobals());

  it('is shown by its whole address, and its copy on the device is deleted with it', async () => {
    const deleteFile = vi.spyOn(TestBed.inject(FileuploadNativeService), 'deleteFile');
    (await upload()).flush(answer);
    await vi.waitFor(() => expect(pictures()).toEqual(['/menu.jpg', '/p']));
    expect(kept()).toEqual(['menu.jpg done', 'taken.jpg complete']);

    await tap('li:nth-child(2) .remove');
    await tap('.remove');
    expect(kept()).toEqual(['menu.jpg removed']);
    expect(deleteFile).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ name: 'taken.jpg', url: 'p' }));
  });

  it.each<[string, (request: TestRequest) => unknown, string[], number]>([
    ['arrives', (request) => request.flush(answer), ['menu.jpg done', 'taken.jpg complete'], 0],
    ['is lost', (request) => request.error(new ProgressEvent('error')), ['menu.jpg done'], 1],
    [
      'is taken away, and lost',
      async (request) => {
        await tap('li:nth-child(2) .remove');
        request.error(new ProgressEvent('error'));
      },
      ['menu.jpg done'],
      0,
    ],
    [
      'is taken away, and arrives',
      async (request) => {
        await tap('li:nth-child(2) .remove');
        request.flush(answer);
      },
      ['menu.jpg done'],
      0,
    ],
  ])('keeps its record from being saved until it %s', async (_, end, files, failures) => {
    const isBusy = isUploading(fixture.componentInstance.fileList);
    const request = await upload();
    expect([isBusy(), pictures(), kept()]).toEqual([true, ['/menu.jpg', 'blob:/taken.jpg'], ['menu.jpg done']]);
    await end(request);
    await vi.waitFor(() => expect([isBusy(), kept()]).toEqual([false, files]));
    await pause(0);
    expect(pictures()).toHaveLength(files.length);
    expect(kept()).toEqual(files);
    expect(dangerTopToast).toHaveBeenCalledTimes(failures);
  });
});
