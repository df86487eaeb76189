import { HttpContext, HttpContextToken, HttpParams, HttpRequest } from '@angular/common/http';

import { environment } from '../environment';

/** Query parameters. */
export type Params = Record<string, string | number | boolean>;

/**
 * The address of a backend resource. What is put in is encoded, so that no id or typed text leads elsewhere:
 *
 *   this.http.get<Shop>(api`/shops/${id}/simple`)
 */
export function api(path: TemplateStringsArray, ...values: (string | number)[]): string {
  const segments = values.map((value) => {
    const segment = encodeURIComponent(value);
    // "." and ".." aren't encoded, but change the path.
    return segment === '.' || segment === '..' ? segment.replaceAll('.', '%252E') : segment;
  });
  return environment.apiUrl + String.raw({ raw: path }, ...segments);
}

/** A few operations send their parameters as a form. */
export function form(params: Record<string, string | number | boolean | null | undefined> = {}): HttpParams {
  return new HttpParams({
    fromObject: Object.fromEntries(Object.entries(params).map(([name, value]) => [name, value ?? ''])),
  });
}

const handedOut = new HttpContextToken(() => false);

/** For whole addresses that the backend has handed out: they count as its own, wherever they lead. */
export const handedOutByBackend = () => new HttpContext().set(handedOut, true);

/** Requests to anyone else carry none of the app's headers, and their failures sign nobody out. */
export function isBackend({ url, context }: HttpRequest<unknown>): boolean {
  if (context.get(handedOut)) return true;
  const asked = new URL(url, location.origin);
  const backend = new URL(environment.apiUrl);
  return asked.origin === backend.origin && `${asked.pathname}/`.startsWith(`${backend.pathname}/`);
}

const needsRecord = new HttpContextToken(() => false);

/** For a request that must be answered by a record: an empty answer counts as none. */
export const answered = () => ({ context: new HttpContext().set(needsRecord, true) });

const quiet = new HttpContextToken(() => false);

/** For requests in the background: their errors are shown only if the caller does so. */
export const quietly = ({ context } = { context: new HttpContext() }) => ({ context: context.set(quiet, true) });

export const isQuiet = ({ context }: HttpRequest<unknown>): boolean => context.get(quiet);

export const isUnanswered = ({ context }: HttpRequest<unknown>, body: unknown): boolean =>
  context.get(needsRecord) && !Object.keys(body ?? {}).length;
