export interface BreadcrumbLink {
  /** A translation key or plain text. */
  label?: string;
  /** Empty for the current page. */
  href?: string;
}

export interface Trail {
  /** The steps that hide behind the indicator; none when all fit. */
  hidden: BreadcrumbLink[];
  shown: { link: BreadcrumbLink; isCurrent: boolean }[];
}

/** At most two steps show; more than that fold into one indicator before the last. */
export function trailOf(links: BreadcrumbLink[]): Trail {
  const steps = links.filter(({ label }) => label).map((link) => ({ link, isCurrent: link === links.at(-1) }));
  if (steps.length <= 2) return { hidden: [], shown: steps };
  return { hidden: steps.slice(0, -1).map(({ link }) => link), shown: steps.slice(-1) };
}
