/**
 * An amount as people type it, for requests and sums. In Vietnam "16.000" are sixteen thousand: no currency here has three
 * decimals, so whatever stands before exactly three digits groups thousands.
 */
export const typedAmount = (text: string): string =>
  text.startsWith('0') ? text : text.replace(/[.,](?=\d{3}(?!\d))/g, '');
