import { EnvironmentProviders, Provider, inject, provideAppInitializer } from '@angular/core';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';

import core from '../../i18n/core.json';
import shared from '../../i18n/shared.json';

/** The app's own texts in one of its languages, there at once: `providers: [provideTextsIn('en')]`. */
export function provideTextsIn(language: 'en' | 'vi' | 'ja' | 'zh' | 'th'): (Provider | EnvironmentProviders)[] {
  const rows: Record<string, Record<string, string>> = { ...core, ...shared };
  const table = Object.fromEntries(Object.entries(rows).map(([key, row]) => [key, row[language]]));
  return [
    provideTranslateService(),
    provideAppInitializer(() => {
      const translate = inject(TranslateService);
      translate.setTranslation(language, table);
      translate.use(language);
    }),
  ];
}
