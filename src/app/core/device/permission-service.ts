import { Injectable, inject } from '@angular/core';

import { Diagnostic, DiagnosticPlugin, PermissionStatuses } from '@/platform/diagnostic';
import { inTime } from '@/platform/native-plugin';

type Done<T> = (value: T) => void;

/** Asks the device about permissions. Each question has a safe answer for when the plugin is missing. */
@Injectable({ providedIn: 'root' })
export class PermissionService {
  private readonly diagnostic = inject(Diagnostic);

  permissionStatusConstants = (): PermissionStatuses | undefined => this.diagnostic.statuses;

  isRemoteNotificationsEnabled = () => this.ask((plugin) => plugin.isRemoteNotificationsEnabled(), false);
  isRegisteredForRemoteNotifications = () => this.ask((plugin) => plugin.isRegisteredForRemoteNotifications(), false);
  getRemoteNotificationsAuthorizationStatus = () =>
    this.ask((plugin) => plugin.getRemoteNotificationsAuthorizationStatus(), 'unknown');
  getLocationMode = () => this.ask((plugin) => plugin.getLocationMode(), 'unknown');
  isLocationEnabled = () => this.ask((plugin) => plugin.isLocationEnabled(), false);
  isLocationAvailable = () => this.ask((plugin) => plugin.isLocationAvailable(), false);

  async getLocationAccuracyAuthorization(): Promise<'full' | 'reduced' | false> {
    const accuracy = await this.ask((plugin) => plugin.getLocationAccuracyAuthorization(), '');
    return accuracy === 'full' || accuracy === 'reduced' ? accuracy : false;
  }

  async getLocationAuthorizationStatus(): Promise<string> {
    const plugin = await this.diagnostic.plugin();
    if (!plugin) return 'NOT_AVAILABLE';
    return (await inTime(plugin.getLocationAuthorizationStatus(), { value: 'TIMEOUT' })).value;
  }

  async requestLocationAuthorization(precise = false): Promise<string> {
    const plugin = await this.diagnostic.plugin();
    if (!plugin) return 'NOT_AVAILABLE';
    const asked = plugin.requestLocationAuthorization({ mode: 'when_in_use', accuracy: precise ? 'full' : 'reduced' });
    return (await inTime(asked, { value: 'TIMEOUT' })).value;
  }

  switchToSettings = () => this.open((plugin) => plugin.switchToSettings());
  switchToLocationSettings = () => this.open((plugin) => plugin.switchToLocationSettings());
  switchToBluetoothSettings = () => this.open((plugin) => plugin.switchToBluetoothSettings());

  async registerBluetoothStateChangeHandler(handler: Done<string>): Promise<void> {
    await (await this.diagnostic.plugin())?.addListener('bluetoothStateChange', ({ value }) => handler(value));
  }

  requestBluetoothAuthorization = (success: Done<unknown>, error: Done<unknown>) =>
    this.tell(
      (plugin) =>
        plugin.requestBluetoothAuthorization({
          permissions: ['BLUETOOTH_ADMIN', 'BLUETOOTH_ADVERTISE', 'BLUETOOTH_SCAN', 'BLUETOOTH_CONNECT'],
        }),
      success,
      error,
    );
  getBluetoothAuthorizationStatus = (success: Done<string | Record<string, string>>, error: Done<unknown>) =>
    this.tell((plugin) => plugin.getBluetoothAuthorizationStatus(), success, error);
  isBluetoothAvailable = (success: Done<boolean>, error: Done<unknown>) =>
    this.tell((plugin) => plugin.isBluetoothAvailable(), success, error);
  isBluetoothEnabled = (success: Done<boolean>, error: Done<unknown>) =>
    this.tell((plugin) => plugin.isBluetoothEnabled(), success, error);

  private async ask<T>(question: (plugin: DiagnosticPlugin) => Promise<{ value: T }>, otherwise: T): Promise<T> {
    try {
      const plugin = await this.diagnostic.plugin();
      return plugin ? (await inTime(question(plugin), { value: otherwise })).value : otherwise;
    } catch {
      return otherwise;
    }
  }

  private async open(page: (plugin: DiagnosticPlugin) => Promise<void>): Promise<void> {
    try {
      const plugin = await this.diagnostic.plugin();
      if (plugin) await page(plugin);
    } catch (error) {
      console.warn('settings page', error);
    }
  }

  private async tell<T>(
    question: (plugin: DiagnosticPlugin) => Promise<{ value: T }>,
    success: Done<T>,
    error: Done<unknown>,
  ): Promise<void> {
    try {
      const plugin = await this.diagnostic.plugin();
      if (!plugin) throw new Error('This device has no bluetooth questions.');
      success((await question(plugin)).value);
    } catch (reason) {
      error(reason);
    }
  }
}
