import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

export interface KakaoPlugin {
  login(): Promise<{ id: string | number } & Record<string, unknown>>;
  logout(): Promise<void>;
  askForEmailAgree(): Promise<{ status: string }>;
  shareFeed(options: { custom_feed_template: object }): Promise<void>;
  shareList(options: { custom_list_template: object }): Promise<void>;
}

interface Tokens {
  access_token: string;
  refresh_token: string;
}

/** Kakao's library of the browser, as far as the app uses it. */
export interface KakaoLibrary {
  init(key: string): void;
  Auth: {
    login(options: { success: (tokens: Tokens) => void; fail: (error: unknown) => void }): void;
    setAccessToken(token: string): void;
    logout(): void;
  };
  API: {
    request(options: {
      url: string;
      success: (answer: {
        id: number;
        properties?: { nickname?: string; profile_image?: string };
        kakao_account?: { email?: string; is_email_valid?: boolean };
      }) => void;
      fail: (error: unknown) => void;
    }): void;
  };
}

@Injectable({ providedIn: 'root' })
export class Kakao {
  private readonly load = inject(Shell).isNative ? nativePlugin<KakaoPlugin>('KakaoTalk') : undefined;

  /** None in the browser, which has the library. */
  async plugin(): Promise<KakaoPlugin | undefined> {
    return this.load?.();
  }

  /** There once its script has loaded. */
  library(): KakaoLibrary | undefined {
    return (window as { Kakao?: KakaoLibrary }).Kakao;
  }
}
