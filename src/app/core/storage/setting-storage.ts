import { Injectable, inject } from '@angular/core';

import { MySettings } from '../records/user';
import { StorageService } from './storage-service';

export type ProductListType = 'grid' | 'list' | null;
export type FontTheme = 'normal' | 'large';

/** What the user has set on this device, each with its default. */
@Injectable({ providedIn: 'root' })
export class SettingStorage {
  private readonly storage = inject(StorageService);

  /** Haptics and feedback sounds. */
  saveDisabledAppSound = (disabled: boolean) => this.storage.set('tovelo:disabled_app_sound', disabled);
  getDisabledAppSound = () => this.flag('tovelo:disabled_app_sound');

  /** Sounds while the app is open stay off until the user wants them. */
  saveDisabledForeSound = (disabled: boolean) => this.storage.set('tovelo:disabled_fore_sound', disabled);
  getDisabledForeSound = async () => (await this.storage.get<boolean>('tovelo:disabled_fore_sound')) ?? true;

  setMySettingsCache = (settings: MySettings) => this.storage.set('tovelo:settings', settings);
  getMySettingsCache = () => this.storage.getRecord<MySettings>('tovelo:settings');
  removeMySettingsCache = () => this.storage.remove('tovelo:settings');

  saveTimezone = (timezone: string) => this.storage.set('tovelo:timezone', timezone);
  getTimezone = async () => (await this.storage.getText('tovelo:timezone')) || guessedTimezone();
  removeTimezone = () => this.storage.remove('tovelo:timezone');

  setFilterIsOrder = (isOrder: boolean) => this.storage.set('tovelo:filter_is_order', isOrder);
  getFilterIsOrder = () => this.storage.get<boolean>('tovelo:filter_is_order');

  setFilterPaymentMethodOptions = (options: unknown) =>
    this.storage.set('tovelo:filter_payment_method_options', options);
  getFilterPaymentMethodOptions = () => this.storage.get<unknown>('tovelo:filter_payment_method_options');

  setFontTheme = (theme: FontTheme) => this.storage.set('tovelo:font_theme', theme);
  getFontTheme = async () => (await this.storage.get<FontTheme>('tovelo:font_theme')) || 'normal';

  /** Whether messages of the open room are announced, too. */
  saveIsChatSound = (isChatSound: boolean) => this.storage.set('tovelo:is_chat_sound', isChatSound);
  getIsChatSound = () => this.flag('tovelo:is_chat_sound');

  saveIsReviewResent = (isReviewResent: boolean) => this.storage.set('tovelo:is_review_resent', isReviewResent);
  getIsReviewResent = () => this.flag('tovelo:is_review_resent');

  saveIsTest = (isTest: boolean) => this.storage.set('tovelo:is_test', isTest);
  getIsTest = () => this.flag('tovelo:is_test');
  removeIsTest = () => this.storage.remove('tovelo:is_test');

  saveProductListType = (type: ProductListType) => this.storage.set('tovelo:product_list_type', type);
  getProductListType = () => this.storage.get<ProductListType>('tovelo:product_list_type');

  private flag = async (key: string) => !!(await this.storage.get<boolean>(key));
}

let timezone: string | undefined;

/** Remembered, as it takes a phone a tenth of a second, and every request needs it. */
export function guessedTimezone(): string {
  return (timezone ??= Intl.DateTimeFormat().resolvedOptions().timeZone);
}
