import { inject } from '@angular/core';
import { CanMatchFn, Route, Routes } from '@angular/router';

import { Ahead } from '@/core/http/ahead';
import { api } from '@/core/http/api';
import { LocaleService } from '@/core/language/locale-service';
import { textsAreHere } from '@/core/language/text-tables';
import { Shell } from '@/platform/shell';

import { routes } from './app.routes';

/** Loads the code of the first page while the app is still starting. */
export async function fetchFirstPage(address: string): Promise<void> {
  await fetchPage(routes, address.split('/').filter(Boolean));
}

/** Loads a page's texts and code at the same time. */
export const textsAndCode: CanMatchFn = (route, segments) => {
  fetchPage(
    [route],
    segments.map(({ path }) => path),
  ).catch(() => {
    // The router loads it again, and handles a failure.
  });
  return textsAreHere(route, segments);
};

/** Sends the first page's requests, exactly as the page will. */
export function askForFirstPage(address: string): void {
  const ahead = inject(Ahead);
  const shell = inject(Shell);
  const [, shop] = /^\/shops\/(\d+)$/.exec(address) ?? [];
  const [, dish, dishShop] = /^\/products\/(\d+)\/shop\/(\d+)$/.exec(address) ?? [];
  const ask = () => {
    if (address === '/') ahead.ask(api`/home-index`);
    if (shop) ahead.ask(api`/shop-page/${shop}/index`, { width: String(shell.width) });
    if (dish) ahead.ask(api`/product-page/${dishShop}/${dish}/index`);
    if (address === '/category-shops') ahead.ask(api`/category-shops/index`);
  };
  // The answer depends on the language.
  void inject(LocaleService).chosen.then(ask);
}

/** True when the page is one of these. */
async function fetchPage(among: Routes, words: string[]): Promise<boolean> {
  for (const route of among) {
    const rest = restOf(route, words);
    if (!rest) continue;
    const children = route.children ?? ((await route.loadChildren?.()) as Routes | undefined);
    if (children && (await fetchPage(children, rest))) return true;
    if (children || rest.length) continue;
    await route.loadComponent?.();
    return true;
  }
  return false;
}

/** What follows the route's own part of the address. */
function restOf({ path, pathMatch }: Route, words: string[]): string[] | undefined {
  const parts = path?.split('/').filter(Boolean) ?? [];
  const fits = parts.every((part, i) => words[i] && (part.startsWith(':') || part === words[i]));
  return fits && (pathMatch !== 'full' || parts.length === words.length) ? words.slice(parts.length) : undefined;
}
