import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { entryAt, stepTo } from '@/core/device/history-nav-controller';

/** The page that people are on, or already on their way to. */
export function pageOf(router: Router): string {
  const way = router.currentNavigation();
  return String(way?.finalUrl ?? way?.initialUrl ?? router.url).split(/[?#]/)[0];
}

/**
 * Whether people have left the page meanwhile. A late answer then leads them nowhere. Call it where the page is built.
 *
 *   private readonly isLeft = leaving();
 */
export function leaving(): () => boolean {
  const router = inject(Router);
  const page = inject(DestroyRef);
  const here = pageOf(router);
  return () => page.destroyed || pageOf(router) !== here;
}

/**
 * Steps back in the history to the page before this one; false when it isn't sure where that is. Opening it anew would
 * leave a finished form in the history.
 */
export function stepsBack(): () => boolean {
  const navigation = inject(NavController);
  const router = inject(Router);
  const arrival = router.currentNavigation();
  const isStep = (step: typeof arrival) =>
    !!step?.previousNavigation && step.trigger === 'imperative' && !step.extras.replaceUrl;
  const before = isStep(arrival) ? entryAt(-1) : undefined;

  // Without the Navigation API: one step, or two when a single page was opened from here since.
  const count = () => {
    const last = router.lastSuccessfulNavigation();
    if (!isStep(arrival)) return 0;
    if (last?.id === arrival!.id) return 1;
    const isCover = !!(history.state as { isCover?: boolean } | null)?.isCover;
    return isStep(last) && last!.previousNavigation!.id === arrival!.id && !isCover ? 2 : 0;
  };

  return () => {
    if (before) {
      void stepTo(before);
      return true;
    }
    const steps = count();
    if (!steps) return false;
    navigation.setDirection('back');
    history.go(-steps);
    return true;
  };
}

/**
 * Back to where people came from, or to `orElse` when the app opened right here; nowhere for those who have left. Call
 * it where the page is built.
 *
 *   private readonly goBack = wayBack('/order');
 *
 *   if (!order.id) await this.goBack();
 */
export function wayBack(orElse: string): () => Promise<void> {
  const navigation = inject(NavController);
  const isLeft = leaving();
  const stepBack = stepsBack();
  return async () => {
    if (isLeft() || stepBack()) return;
    if (!(await navigation.pop())) await navigation.navigateBack(orElse, { replaceUrl: true });
  };
}
