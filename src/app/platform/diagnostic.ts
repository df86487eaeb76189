import { Injectable, inject } from '@angular/core';

import { pluginIfThere } from './native-plugin';
import { Shell } from './shell';

export interface PermissionStatuses {
  NOT_REQUESTED: string;
  DENIED_ONCE: string;
  DENIED_ALWAYS: string;
  GRANTED: string;
  GRANTED_WHEN_IN_USE: string;
}

/** What the device knows about permissions. A question that the plugin lacks rejects like one that fails. */
export interface DiagnosticPlugin {
  isRemoteNotificationsEnabled(): Promise<{ value: boolean }>;
  isRegisteredForRemoteNotifications(): Promise<{ value: boolean }>;
  getRemoteNotificationsAuthorizationStatus(): Promise<{ value: string }>;
  getLocationMode(): Promise<{ value: string }>;
  isLocationEnabled(): Promise<{ value: boolean }>;
  isLocationAvailable(): Promise<{ value: boolean }>;
  requestLocationAuthorization(options: {
    mode: 'when_in_use';
    accuracy: 'full' | 'reduced';
  }): Promise<{ value: string }>;
  getLocationAccuracyAuthorization(): Promise<{ value: string }>;
  getLocationAuthorizationStatus(): Promise<{ value: string }>;
  switchToSettings(): Promise<void>;
  switchToLocationSettings(): Promise<void>;
  switchToBluetoothSettings(): Promise<void>;
  addListener(event: 'bluetoothStateChange', handler: (state: { value: string }) => void): Promise<unknown>;
  requestBluetoothAuthorization(options: { permissions: string[] }): Promise<{ value: unknown }>;
  getBluetoothAuthorizationStatus(): Promise<{ value: string | Record<string, string> }>;
  isBluetoothAvailable(): Promise<{ value: boolean }>;
  isBluetoothEnabled(): Promise<{ value: boolean }>;
}

@Injectable({ providedIn: 'root' })
export class Diagnostic {
  private readonly load = inject(Shell).isNative ? pluginIfThere<DiagnosticPlugin>('Diagnostic') : undefined;

  readonly statuses: PermissionStatuses | undefined = this.load && {
    NOT_REQUESTED: 'NOT_REQUESTED',
    DENIED_ONCE: 'DENIED_ONCE',
    DENIED_ALWAYS: 'DENIED_ALWAYS',
    GRANTED: 'GRANTED',
    GRANTED_WHEN_IN_USE: 'GRANTED_WHEN_IN_USE',
  };

  /** None in the browser. */
  async plugin(): Promise<DiagnosticPlugin | undefined> {
    return this.load?.();
  }
}
