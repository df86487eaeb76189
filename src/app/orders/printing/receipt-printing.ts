import { Injectable, OnDestroy, computed, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { PermissionService } from '@/core/device/permission-service';
import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { pause } from '@/core/pause';
import { Id } from '@/core/records/common';
import { StorageService } from '@/core/storage/storage-service';
import { OrderService } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';
import { BluetoothService } from '@/platform/bluetooth-service';
import { FoundPrinter, ReceiptPrinter } from '@/platform/receipt-printer';
import { Shell } from '@/platform/shell';

import { PrinterDevice, PrinterInfo, PrinterSettings } from './printer-info';

const key = 'tovelo:printer_info3';
/** The printer's answer when none is connected. */
const none = '0';
const firstSearch = 5000;
const longSearch = 10_000;
const coverTime = 5000;
const breath = 1000;

const row = ({ name, uuid }: FoundPrinter, connected = false): PrinterDevice => ({
  name,
  uuid,
  connected,
  connecting: false,
});

/**
 * Finds and connects a printer, and prints receipts, which the backend writes. Each component provides its own; the
 * search ends with it, and the connection stays.
 */
@Injectable()
export class ReceiptPrinting implements OnDestroy {
  private readonly alertService = inject(AlertService);
  private readonly bluetoothService = inject(BluetoothService);
  private readonly loadingService = inject(LoadingService);
  private readonly orderService = inject(OrderService);
  private readonly permissionService = inject(PermissionService);
  private readonly printer = inject(ReceiptPrinter);
  private readonly shell = inject(Shell);
  private readonly soundService = inject(SoundService);
  private readonly storage = inject(StorageService);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);

  readonly devices = signal<PrinterDevice[]>([]);
  readonly isConnected = signal(false);
  readonly isConnectLoading = signal(false);
  readonly isScanLoading = signal(false);
  readonly isPrintLoading = signal(false);
  private readonly info = signal<PrinterInfo | undefined>(undefined);
  readonly settings = computed<PrinterSettings | undefined>(this.info);

  private scanTimer?: ReturnType<typeof setTimeout>;
  private isGone = false;

  async open(): Promise<void> {
    const stored = await this.storage.getRecord<PrinterInfo>(key);
    this.info.set(
      stored ?? {
        mode: 'text',
        last_connected_uuid: '',
        size: '80',
        locale: await this.userService.getLocale(),
        type: 'image',
        with_qrcode: true,
      },
    );
    if (!this.shell.isNative) return;
    if (this.shell.isIos) await this.iosInit();
    else await this.androidInit();
  }

  ngOnDestroy(): void {
    this.isGone = true;
    if (this.shell.isNative) void this.stopScan();
    this.devices.set([]);
  }

  private async androidInit(): Promise<void> {
    const isAvailable = await this.isAvailable().catch(() => undefined);
    if (isAvailable === undefined) return this.warn('프린터 사용설정 확인에 실패하였습니다');
    if (!isAvailable) return this.openBluetoothAvailable();
    try {
      const status = await new Promise<string | Record<string, string>>(
        (resolve, reject) => void this.permissionService.getBluetoothAuthorizationStatus(resolve, reject),
      );
      const granted = typeof status === 'string' ? status : status['BLUETOOTH_CONNECT'];
      if (granted === 'GRANTED') return await this.init();
      if (status !== 'NOT_REQUESTED') return this.openBluetoothAuth();
      await new Promise(
        (resolve, reject) => void this.permissionService.requestBluetoothAuthorization(resolve, reject),
      );
    } catch {
      this.warn('프린터 권한 확인에 실패하였습니다');
    }
  }

  private async iosInit(): Promise<void> {
    try {
      if (await this.isAvailable()) return await this.init();
    } catch {
      return this.warn('프린터 사용설정 확인에 실패하였습니다');
    }
    // The phone may still be waking its bluetooth.
    await pause(breath);
    if (await this.isAvailable().catch(() => false)) await this.init();
  }

  private isAvailable = () =>
    new Promise<boolean>((resolve, reject) => void this.permissionService.isBluetoothAvailable(resolve, reject));

  /** Finds the printer that an earlier visit has connected, or looks for one. */
  private async init(): Promise<void> {
    if (this.isGone) return;
    let connection: string | FoundPrinter[];
    try {
      connection = await this.printer.connection();
    } catch {
      this.isConnected.set(false);
      return this.warn('프린터 연결 확인에 실패하였습니다');
    }
    this.isConnected.set(connection !== none);
    if (connection === none) return this.startScan(firstSearch);
    if (this.shell.isAndroid && typeof connection !== 'string' && connection[0]) {
      this.change({ last_connected_uuid: connection[0].uuid });
    }
    await this.getDeviceList();
  }

  private async getDeviceList(): Promise<void> {
    const known = await this.printer.devices().catch(() => undefined);
    const uuid = this.info()?.last_connected_uuid;
    if (known && !this.isGone) this.devices.set(known.map((one) => row(one, one.uuid === uuid)));
  }

  async startScan(duration = longSearch): Promise<void> {
    if (!this.shell.isNative || this.isGone) return;
    void this.soundService.playSelection();
    clearTimeout(this.scanTimer);
    if (this.shell.isIos) {
      const isAvailable = await this.isAvailable().catch(() => undefined);
      if (isAvailable === undefined || this.isGone) return;
      if (!isAvailable) return this.openBluetoothAuth();
    } else {
      this.devices.set([]);
    }
    this.isScanLoading.set(true);
    this.scanTimer = setTimeout(() => void this.stopScan(), duration);
    const uncover = this.cover();
    try {
      if (this.shell.isIos) {
        await this.printer.scan((found) => {
          this.devices.set(found.map((one) => row(one)));
          uncover();
        });
      } else {
        await this.bluetoothService.scan(({ id, name }) => {
          if (name) this.devices.update((rows) => [...rows, row({ name, uuid: id })]);
          uncover();
        });
      }
    } catch {
      clearTimeout(this.scanTimer);
      this.warn(this.shell.isIos ? '프린터를 검색에 실패하였습니다' : '프린터 검색에 실패하였습니다');
      uncover();
      this.isScanLoading.set(false);
    }
  }

  async stopScan(): Promise<void> {
    clearTimeout(this.scanTimer);
    if (!this.shell.isNative) return;
    // If it can't be stopped, the search ends by itself.
    await (this.shell.isIos ? this.printer : this.bluetoothService).stopScan().catch(() => undefined);
    this.isScanLoading.set(false);
  }

  async connect({ uuid }: FoundPrinter): Promise<void> {
    void this.soundService.playSelection();
    if (this.shell.isIos && this.isScanLoading()) {
      return this.warn('프린터를 찾는 중입니다. 잠시만 기다려주세요');
    }
    if (this.isConnected()) {
      return this.warn('이미 프린터에 연결되어 있습니다. 기존 연결을 해제한 후 다시 시도해 주세요');
    }
    if (this.isConnectLoading()) return;
    this.isConnectLoading.set(true);
    this.mark(uuid, { connecting: true });
    await pause(breath);
    try {
      await this.printer.connect(uuid);
      this.mark(uuid, { connecting: false, connected: true });
      this.isConnected.set(true);
      await this.save({ last_connected_uuid: uuid });
    } catch {
      this.mark(uuid, { connecting: false });
      this.warn('프린터에 연결할 수 없습니다');
    } finally {
      this.isConnectLoading.set(false);
    }
  }

  async disconnect(): Promise<void> {
    void this.soundService.playSelection();
    this.isConnectLoading.set(true);
    try {
      await this.printer.disconnect();
      this.isConnected.set(false);
      this.devices.update((rows) => rows.map((one) => row(one)));
      await this.save({ last_connected_uuid: '' });
    } catch {
      this.warn('연결을 해제할 수 없습니다');
    } finally {
      this.isConnectLoading.set(false);
    }
  }

  /** Resolves to whether the printer has taken the receipt. */
  async print(orderId: Id): Promise<boolean> {
    if (this.isPrintLoading()) return false;
    void this.soundService.playSelection();
    // Locked until the answer: the loading overlay ends earlier, and each further tap would print again.
    this.isPrintLoading.set(true);
    const uncover = this.cover();
    const isPrinted = await this.printReceipt(orderId);
    uncover();
    this.isPrintLoading.set(false);
    return isPrinted;
  }

  private async printReceipt(orderId: Id): Promise<boolean> {
    const connection = await this.printer.connection().catch(() => undefined);
    if (!connection || connection === none) {
      this.warn(connection ? '프린터가 연결되지 않았습니다' : '프린터 서비스를 찾을 수 없습니다');
      return false;
    }
    const info = this.info()!;
    // If the backend refuses, the user has seen the error.
    const receipt = await firstValueFrom(this.orderService.printer(orderId, info)).catch(() => undefined);
    if (!receipt) return false;
    try {
      if (info.type === 'image') await this.printer.printPicture(receipt.base64_image ?? '', info.size);
      else await this.printer.printData(receipt.printer_data, 'en', info.size);
      return true;
    } catch {
      this.warn('인쇄에 실패하였습니다. 프린터 연결 설정을 확인해주세요');
      return false;
    }
  }

  /** Only for this device. */
  async save(changed: Partial<PrinterInfo>): Promise<void> {
    this.change(changed);
    await this.storage.set(key, this.info()).catch((error: unknown) => console.warn('printer settings', error));
  }

  private change(changed: Partial<PrinterInfo>): void {
    this.info.update((info) => info && { ...info, ...changed });
  }

  private mark(uuid: string, changed: Partial<PrinterDevice>): void {
    this.devices.update((rows) => rows.map((one) => (one.uuid === uuid ? { ...one, ...changed } : one)));
  }

  /** Shows a loading overlay for a moment. Returns a function that ends it earlier. */
  private cover(): () => void {
    const cover = this.loadingService.presentCleanLoading(coverTime);
    return () => void cover.then((shown) => shown.dismiss());
  }

  private openBluetoothAuth(): void {
    void this.alertService.confirm(
      '근처 기기 권한 설정을 확인해주세요',
      () => void this.permissionService.switchToSettings(),
      '권한설정 페이지로 이동하시겠습니까?',
      '권한설정',
    );
  }

  private openBluetoothAvailable(): void {
    void this.alertService.confirm(
      '블루투스 사용 설정을 확인해주세요',
      () => void this.permissionService.switchToBluetoothSettings(),
      '설정 페이지로 이동하시겠습니까?',
      '설정',
    );
  }

  private warn(text: string): void {
    void this.toastService.warningMiddleToast(text);
  }
}
