import { TestBed } from '@angular/core/testing';
import { delay, of, throwError } from 'rxjs';

import { PermissionService } from '@/core/device/permission-service';
import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { OrderService } from '@/core/transactions/order-service';
import { BluetoothService, NearDevice } from '@/platform/bluetooth-service';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { FoundPrinter, ReceiptPrinter } from '@/platform/receipt-printer';

import { provideShell } from '../../../testing/fake-shell';
import { provideTextsIn } from '../../../testing/texts';
import { ReceiptPrinting } from './receipt-printing';

const kitchen = { name: 'Kitchen', uuid: 'k-1' };
const bar = { name: 'Bar', uuid: 'b-2' };

type PluginMethod<T> = (tell: (answer: T) => void, fail: (reason: unknown) => void) => void;

/** A phone with bluetooth, and two printers in the shop. Each test changes what goes differently. */
function scripted() {
  return {
    held: undefined as FoundPrinter | undefined,
    around: [kitchen, bar] as FoundPrinter[],
    outOfReach: [] as string[],
    isOutOfPaper: false,
    status: { BLUETOOTH_CONNECT: 'GRANTED' } as string | Record<string, string>,
    isAvailable: ((tell) => tell(true)) as PluginMethod<boolean>,
    receipt: of<{ base64_image?: string; printer_data?: string }>({ base64_image: 'picture', printer_data: 'data' }),
    said: [] as string[],
    did: [] as string[],
    asked: [] as unknown[],
  };
}

async function openPrinting(where: 'ios' | 'android' | 'browser', script = scripted(), store = new MemoryStore()) {
  const note =
    <T>(name: string, answer?: T) =>
    (...args: unknown[]) => {
      script.did.push([name, ...args.filter((arg) => typeof arg === 'string')].join(' '));
      return Promise.resolve(answer);
    };
  const say = (text: string) => script.said.push(text);
  const printer: Partial<ReceiptPrinter> = {
    connection: async () => (!script.held ? '0' : where === 'android' ? [script.held] : '1'),
    devices: async () => script.around,
    scan: async (tell) => tell(script.around),
    stopScan: note('stop', undefined),
    connect: async (uuid) => {
      if (script.outOfReach.includes(uuid)) throw new Error('out of range');
      script.held = script.around.find((one) => one.uuid === uuid);
    },
    disconnect: async () => void (script.held = undefined),
    printPicture: async (...receipt) => {
      if (script.isOutOfPaper) throw new Error('no paper');
      await note('picture')(...receipt);
    },
    printData: note('data', undefined),
  };
  const bluetooth: Partial<BluetoothService> = {
    scan: async (tell: (device: NearDevice) => void) => {
      tell({ id: 'tv' });
      for (const { name, uuid } of script.around) tell({ name, id: uuid });
    },
    stopScan: note('stop', undefined),
  };
  TestBed.configureTestingModule({
    providers: [
      ReceiptPrinting,
      provideShell(where),
      provideTextsIn('en'),
      { provide: KeyValueStore, useValue: store },
      { provide: ReceiptPrinter, useValue: printer },
      { provide: BluetoothService, useValue: bluetooth },
      {
        provide: PermissionService,
        useValue: {
          isBluetoothAvailable: (...answers: Parameters<PluginMethod<boolean>>) => script.isAvailable(...answers),
          getBluetoothAuthorizationStatus: (tell: (status: unknown) => void) => tell(script.status),
          requestBluetoothAuthorization: (tell: () => void) => (say('asks for permission'), tell()),
        },
      },
      { provide: ToastService, useValue: { warningMiddleToast: say } },
      { provide: AlertService, useValue: { confirm: say } },
      { provide: SoundService, useValue: { playSelection: () => undefined } },
      { provide: LoadingService, useValue: { presentCleanLoading: async () => ({ dismiss: () => undefined }) } },
      {
        provide: OrderService,
        useValue: { printer: (...asked: unknown[]) => (script.asked.push(asked), script.receipt) },
      },
    ],
  });
  const printing = TestBed.inject(ReceiptPrinting);
  void printing.open();
  await vi.advanceTimersByTimeAsync(0);
  return { printing, script, store, marks: () => printing.devices().map(({ name, connected }) => [name, connected]) };
}

describe('receipt printing', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it.each(['ios', 'android'] as const)('finds a printer, holds it and prints (%s)', async (where) => {
    const { printing, script, store, marks } = await openPrinting(where);
    expect(marks()).toEqual([
      ['Kitchen', false],
      ['Bar', false],
    ]);
    expect(await store.read(['tovelo:printer_info3'])).toEqual([null]);
    await vi.advanceTimersByTimeAsync(5000);
    expect([printing.isScanLoading(), script.did]).toEqual([false, ['stop']]);

    void printing.connect(kitchen);
    await vi.advanceTimersByTimeAsync(1000);
    expect([printing.isConnected(), marks()[0]]).toEqual([true, ['Kitchen', true]]);
    void printing.connect(bar);
    expect(script.said).toEqual([expect.stringContaining('이미 프린터에 연결')]);

    expect(await printing.print(48210)).toBe(true);
    const info = {
      mode: 'text',
      last_connected_uuid: 'k-1',
      size: '80',
      locale: 'ko',
      type: 'image',
      with_qrcode: true,
    };
    expect(script.asked).toEqual([[48210, info]]);
    await printing.save({ type: 'text', size: '58' });
    await printing.print(48210);
    expect(script.did.slice(1)).toEqual(['picture picture 80', 'data data en 58']);

    // The next visit finds it connected.
    TestBed.resetTestingModule();
    const next = await openPrinting(where, script, store);
    expect([next.printing.isConnected(), next.marks()[0]]).toEqual([true, ['Kitchen', true]]);
    await next.printing.disconnect();
    expect([next.printing.isConnected(), next.marks()[0]]).toEqual([false, ['Kitchen', false]]);
  });

  it('prints one receipt, however often the button is tapped while it is on its way', async () => {
    const script = { ...scripted(), held: kitchen, receipt: of({ base64_image: 'picture' }).pipe(delay(9000)) };
    const { printing } = await openPrinting('android', script);
    const first = printing.print(1);
    await vi.advanceTimersByTimeAsync(8000);
    expect(await printing.print(1)).toBe(false);
    await vi.advanceTimersByTimeAsync(1000);
    expect([await first, script.asked.length, printing.isPrintLoading()]).toEqual([true, 1, false]);
  });

  it('says when the printer is out of range, lost or out of paper', async () => {
    const { printing, script } = await openPrinting('android');
    script.outOfReach = ['b-2'];
    void printing.connect(bar);
    await vi.advanceTimersByTimeAsync(1000);
    expect([printing.isConnected(), printing.isConnectLoading()]).toEqual([false, false]);

    void printing.connect(kitchen);
    await vi.advanceTimersByTimeAsync(1000);
    script.isOutOfPaper = true;
    expect(await printing.print(1)).toBe(false);
    script.held = undefined;
    expect(await printing.print(1)).toBe(false);
    expect(script.asked).toHaveLength(1);
    script.held = kitchen;
    script.receipt = throwError(() => 'Not found');
    expect(await printing.print(1)).toBe(false);
    expect(script.said).toEqual([
      '프린터에 연결할 수 없습니다',
      '인쇄에 실패하였습니다. 프린터 연결 설정을 확인해주세요',
      '프린터가 연결되지 않았습니다',
    ]);
    expect(printing.isPrintLoading()).toBe(false);
  });

  const off: PluginMethod<boolean> = (tell) => tell(false);
  const broken: PluginMethod<boolean> = (_, fail) => fail('no plugin');
  it.each([
    ['android', { isAvailable: off }, '블루투스 사용 설정을 확인해주세요'],
    ['android', { isAvailable: broken }, '프린터 사용설정 확인에 실패하였습니다'],
    ['android', { status: 'NOT_REQUESTED' }, 'asks for permission'],
    ['android', { status: { BLUETOOTH_CONNECT: 'DENIED_ALWAYS' } }, '근처 기기 권한 설정을 확인해주세요'],
    ['ios', { isAvailable: broken }, '프린터 사용설정 확인에 실패하였습니다'],
    ['ios', { isAvailable: off }, undefined],
    ['browser', {}, undefined],
  ] as const)('a refused search finds nothing: %s %o', async (where, refused, said) => {
    const { printing, script } = await openPrinting(where, { ...scripted(), ...refused });
    await vi.advanceTimersByTimeAsync(2000);
    expect([script.said, printing.devices()]).toEqual([said ? [said] : [], []]);
  });

  it('a second search has its whole time, and ends with the screen', async () => {
    const { printing, script } = await openPrinting('android');
    await vi.advanceTimersByTimeAsync(4000);
    void printing.startScan();
    await vi.advanceTimersByTimeAsync(9000);
    expect(printing.isScanLoading()).toBe(true);
    TestBed.resetTestingModule();
    await vi.advanceTimersByTimeAsync(20_000);
    expect(script.did).toEqual(['stop']);
  });
});
