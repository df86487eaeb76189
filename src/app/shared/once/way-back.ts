import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

interface Browser {
  navigation?: { currentEntry: { index: number } | null };
}

/** The place of what is shown in the browser's history. */
const entryOf = () => (window as Browser).navigation?.currentEntry?.index;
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
  const arrival = router.currentNavigation();
  const isStep = !!arrival?.previousNavigation && arrival.trigger === 'imperative' && !arrival.extras.replaceUrl;
  const entry = entryOf();

  /** How far back the page lies from which people came; none when that isn't sure. */
  const stepsBack = () => {
    const now = entryOf();
    if (!isStep) return 0;
    // Older browsers don't tell, but nothing was opened from here since.
    if (now === undefined) return router.lastSuccessfulNavigation()?.id === arrival.id ? 1 : 0;
    return now - entry! + 1;
  };

  return async () => {
    if (isLeft()) return;
    const steps = stepsBack();
    if (steps > 0) {
      // A new entry would keep this page behind it, with a form that has done its work.
      navigation.setDirection('back');
      history.go(-steps);
    } else if (!(await navigation.pop())) await navigation.navigateBack(orElse, { replaceUrl: true });
  };
}
