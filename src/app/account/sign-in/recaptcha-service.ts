import { Injectable, inject } from '@angular/core';

import { environment } from '@/core/environment';
import { Failures } from '@/core/feedback/failures';
import { LoadingService } from '@/core/feedback/loading-service';

import { ScriptLoader } from './script-loader';

interface Recaptcha {
  ready(then: () => void): void;
  execute(siteKey: string, options: { action: string }): PromiseLike<string>;
}

/** Gives up after this time, in milliseconds: some companies and countries block reCAPTCHA. */
const patience = 10_000;

export type RecaptchaAction = 'login' | 'register' | 'findUserId' | 'telephone';

/** Proves to the backend that a person asks. Each request needs a token of its own. */
@Injectable({ providedIn: 'root' })
export class RecaptchaService {
  private readonly failures = inject(Failures);
  private readonly loadingService = inject(LoadingService);
  private readonly scriptLoader = inject(ScriptLoader);

  async executeRecaptcha(action: RecaptchaAction): Promise<string> {
    const { recaptchaSiteKey, recaptchaToken } = environment;
    if (!recaptchaSiteKey && recaptchaToken) return recaptchaToken;
    await this.loadRecaptchaScript();
    const { grecaptcha } = window as unknown as { grecaptcha: Recaptcha };
    await new Promise<void>((ready) => grecaptcha.ready(ready));
    return grecaptcha.execute(recaptchaSiteKey, { action });
  }

  loadRecaptchaScript(): Promise<void> {
    const address = `https://www.google.com/recaptcha/api.js?render=${environment.recaptchaSiteKey}`;
    return this.scriptLoader.loadScript(address, 'recaptcha-v3-script');
  }

  /** The same with a spinner over the screen when it takes a while; nothing when there is no token to be had. */
  async askFor(action: RecaptchaAction): Promise<string | undefined> {
    let overlay: Promise<HTMLIonLoadingElement> | undefined;
    const cover = setTimeout(() => (overlay = this.loadingService.presentCleanLoading()), 200);
    let limit: ReturnType<typeof setTimeout> | undefined;
    const silence = new Promise<never>((_, reject) => {
      limit = setTimeout(() => reject(new Error('reCAPTCHA is silent')), patience);
    });
    try {
      return await Promise.race([this.executeRecaptcha(action), silence]);
    } catch (error) {
      this.failures.tell(error);
      return undefined;
    } finally {
      clearTimeout(cover);
      clearTimeout(limit);
      void overlay?.then((shown) => shown.dismiss());
    }
  }
}
