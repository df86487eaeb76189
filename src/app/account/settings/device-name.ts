/** The first entry that the user agent contains names the device. */
const families: [string, string][] = [
  ['dl-axis', 'Datalogic'],
  ['ef500', 'Bluebird'],
  ['ct50', 'Honeywell'],
  ['tc70', 'Zebra'],
  ['tc55', 'Zebra'],
  ['blackberry', 'BlackBerry'],
  ['iphone', 'iPhone'],
  ['ipad', 'iPad'],
  ['ipod', 'iPod'],
  ['android', 'Android'],
  ['iemobile', 'Windows'],
  ['mac os x', 'Mac Os X'],
  ['windows nt', 'Windows Desktop'],
];

export function deviceName(userAgent: string | null | undefined): string {
  if (!userAgent) return 'UnKnown';
  const text = userAgent.toLowerCase();
  return families.find(([mark]) => text.includes(mark))?.[1] ?? '';
}
