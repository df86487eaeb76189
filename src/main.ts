import { bootstrapApplication } from '@angular/platform-browser';

import { App } from '@/app';
import { appConfig } from '@/app.config';
import { guessedTimezone } from '@/core/storage/setting-storage';

// Most visits begin on the home tab: its code comes while the app itself starts.
if (location.pathname === '/') {
  void import('@/home/tabs-page');
  void import('@/home/home-tab');
  // Slow the first time, and the first request needs it: it is asked while code is still on its way.
  requestIdleCallback?.(guessedTimezone);
}

bootstrapApplication(App, appConfig).catch((error: unknown) => console.error(error));
