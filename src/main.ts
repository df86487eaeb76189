import { bootstrapApplication } from '@angular/platform-browser';

import { App } from '@/app';
import { appConfig } from '@/app.config';
import { guessedTimezone } from '@/core/storage/setting-storage';
import { fetchFirstPage } from '@/first-page';

// Slow the first time, and the first request needs it: it is asked while texts are still on their way.
// Safari has no idle callback, not even its name.
globalThis.requestIdleCallback?.(guessedTimezone);

fetchFirstPage(location.pathname).catch(() => {
  // The router asks for it again, and tells.
});

bootstrapApplication(App, appConfig).catch((error: unknown) => console.error(error));
