import { Provider } from '@angular/core';
import { Subject } from 'rxjs';

import { Shell } from '@/platform/shell';

type Where = 'browser' | 'ios' | 'android' | 'android browser';

/** Puts a test on another device: `providers: [provideShell('ios')]`. */
export function provideShell(where: Where, resume = new Subject<void>()): Provider {
  const shell: Partial<Shell> = {
    tags: where.split(' '),
    isNative: where === 'ios' || where === 'android',
    isIos: where === 'ios',
    isAndroid: where.startsWith('android'),
    system: where === 'ios' ? 'ios' : where === 'browser' ? 'web' : 'android',
    resume,
    ready: () => Promise.resolve(),
  };
  return { provide: Shell, useValue: shell };
}
