import { pluginIfThere } from './native-plugin';

export interface BackgroundLocationOptions {
  /** The title of the notification that shows while positions are reported. */
  notificationTitle: string;
  stopOnTerminate: boolean;
  startOnBoot: boolean;
  startForeground: boolean;
  /** 0 is the best there is. */
  desiredAccuracy: number;
  /** In metres: how far somebody strays before they count as moving, and how far from one report to the next. */
  stationaryRadius: number;
  distanceFilter: number;
  /** In milliseconds. */
  interval: number;
  fastestInterval: number;
  activitiesInterval: number;
  saveBatteryOnBackground: boolean;
  debug: boolean;
  notificationsEnabled: boolean;
  /** Where each position goes. The shell replaces what is stored there, also while the app sleeps. */
  url: string;
  method: 'PUT';
  httpHeaders: Record<string, string>;
  /** The record that is sent. "@latitude" and "@longitude" stand for those of the position. */
  postTemplate: Record<string, unknown>;
}

/** Our shell's own reporter of positions, which goes on when the app is closed. */
export interface BackgroundLocationPlugin {
  configure(options: BackgroundLocationOptions): Promise<void>;
  start(): Promise<void>;
  stop(): Promise<void>;
}

export const backgroundLocation = pluginIfThere<BackgroundLocationPlugin>('BackgroundLocation');
