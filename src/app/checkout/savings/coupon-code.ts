/** The voucher code in a scanned text: the `code` of a link, or the whole text. */
export function codeIn(text: string): string {
  try {
    return new URL(text).searchParams.get('code') ?? '';
  } catch {
    return text;
  }
}

/** The voucher code of the link that led to the installation. */
export function codeOfLink(deepLinkSub2: string, isFirstLaunch?: boolean): string | undefined {
  try {
    const link = JSON.parse(deepLinkSub2 || '{}') as { coupon_code?: string; is_first_launch?: unknown } | null;
    return !link?.is_first_launch || isFirstLaunch === true ? link?.coupon_code : undefined;
  } catch {
    return undefined;
  }
}
