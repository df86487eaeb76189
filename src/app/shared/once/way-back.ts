import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

export const pathOf = (url: string) => url.split(/[?#]/)[0];

/**
 * Whether people have left the page meanwhile. A late answer then leads them nowhere. Call it where the page is built.
 *
 *   private readonly isLeft = leaving();
 */
export function leaving(): () => boolean {
  const router = inject(Router);
  const page = inject(DestroyRef);
  const here = pathOf(String(router.currentNavigation()?.finalUrl ?? router.url));
  return () => page.destroyed || pathOf(router.url) !== here;
}

/**
 * Back to where people came from, or to this page when the app opened right here; nowhere for those who have left.
 * Call it where the page is built.
 *
 *   private readonly goBack = wayBack('/order');
 *
 *   if (!order.id) await this.goBack();
 */
export function wayBack(orElse: string): () => Promise<void> {
  const navigation = inject(NavController);
  const router = inject(Router);
  const isLeft = leaving();
  const arrival = router.currentNavigation()?.id;

  /** Nothing was opened from here since, so the browser's last step is the one that led here. */
  const isFresh = () => {
    const last = router.lastSuccessfulNavigation();
    const isStep = last?.trigger === 'imperative' && !last.extras.replaceUrl && !!last.previousNavigation;
    return isStep && last.id === arrival;
  };

  return async () => {
    if (isLeft()) return;
    // A new entry would keep this page behind it, with a form that has done its work.
    if (isFresh()) navigation.back();
    else if (!(await navigation.pop())) await navigation.navigateBack(orElse, { replaceUrl: true });
  };
}
