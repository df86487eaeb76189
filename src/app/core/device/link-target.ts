/** Where a link that opens the app leads. */
export interface LinkTarget {
  path: string;
  queryParams: Record<string, string>;
}

/** Percent escapes as UTF-8; a malformed one leaves the text as it stands. */
export function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** What follows a name and "=" in an address, where forms write "+" for a blank. */
export const decodedValue = (value: string): string => decoded(value.replaceAll('+', ' '));

export function parseQueryParams(query: string): Record<string, string> {
  const params: Record<string, string> = {};
  for (const pair of query.split('&')) {
    const [name, ...value] = pair.split('=');
    if (name) params[name] = decodedValue(value.join('='));
  }
  return params;
}

/** A route, with or without its first slash, and perhaps a query. */
export function routeTarget(value: string): LinkTarget {
  const cut = value.indexOf('?');
  const route = cut < 0 ? value : value.slice(0, cut);
  return {
    path: route.startsWith('/') ? route : `/${route}`,
    queryParams: cut < 0 ? {} : parseQueryParams(value.slice(cut + 1)),
  };
}

/** The last value of a parameter, whatever the case of its name; the empty text when there is none. */
export function linkParameter(link: string, name: string): string {
  const [, value = ''] = new RegExp(`.*[?&]${name}=([^&]*)`, 'is').exec(link) ?? [];
  return decoded(value);
}

const shopPaths = (text: string) => text.match(/\/shops\/\d+/g)?.join('');

/** Where a link with the app's own scheme leads; undefined for the home page, as the app then stays where it is. */
export function schemeTarget(link: string): LinkTarget | undefined {
  if (link.includes('al_applink_data') && !link.includes('kakaolink')) {
    try {
      const text = linkParameter(link, 'al_applink_data');
      // Some senders escape the record twice.
      const data = JSON.parse(text.startsWith('{') ? text : decoded(text)) as { target_url?: string };
      const path = shopPaths(decoded(data.target_url ?? ''));
      return path ? routeTarget(path) : undefined;
    } catch {
      return undefined;
    }
  }
  const location = linkParameter(link, 'location');
  return /^\/(\?|$)/.test(location) ? undefined : routeTarget(location);
}

/** What a link of the public web app leads to, when the device opens it in the app. */
export function appLinkTarget({ url, path }: { url: string; path?: string }): LinkTarget | undefined {
  if (url.includes('kakaolink')) return routeTarget(linkParameter(url, 'location'));
  if (url.includes('target_url')) {
    const shop = shopPaths(decoded(linkParameter(url, 'target_url')));
    return shop ? routeTarget(shop) : undefined;
  }
  return path ? routeTarget(path) : undefined;
}
