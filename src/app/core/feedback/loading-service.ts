import { Injectable, inject } from '@angular/core';
import { LoadingController } from '@ionic/angular/loading-controller';
import { TranslateService } from '@ngx-translate/core';

/** No screen stays covered for longer, whatever happens, in milliseconds. */
export const longestCover = 20_000;

/**
 * Covers the screen while a request runs. The caller dismisses the overlay when its work ends,
 * whatever the outcome; a forgotten one ends by itself.
 */
@Injectable({ providedIn: 'root' })
export class LoadingService {
  private readonly overlays = inject(LoadingController);
  private readonly translate = inject(TranslateService);

  async presentLoading(message = '', duration = longestCover) {
    const loading = await this.overlays.create({
      message: message ? (this.translate.instant(message) as string) : undefined,
      duration,
      cssClass: 'app-loading',
    });
    await loading.present();
    return loading;
  }

  /** A bare spinner: the screen stays as bright as it is. */
  async presentCleanLoading(duration = longestCover) {
    const loading = await this.overlays.create({
      spinner: 'crescent',
      mode: 'ios',
      showBackdrop: false,
      duration,
      cssClass: 'app-loading-clean',
    });
    await loading.present();
    return loading;
  }
}
