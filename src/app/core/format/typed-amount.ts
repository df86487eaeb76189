/**
 * An amount as people type it, for requests and sums. In Vietnam "16.000" is sixteen thousand: no currency here has
 * three decimals, so a point or comma before exactly three digits groups thousands.
 */
export const typedAmount = (text: string): string =>
  text.trim().replace(/^-?[1-9]\d{0,2}(?:[.,]\d{3})+(?!\d)/, (grouped) => grouped.replace(/[.,]/g, ''));
