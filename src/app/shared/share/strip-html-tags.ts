const entities: [RegExp, string][] = [
  [/&amp;/g, '&'],
  [/&nbsp;/g, ' '],
  [/&lt;/g, '<'],
  [/&gt;/g, '>'],
  [/&quot;/g, '"'],
];

/** Plain text for messages; a paragraph ends with a line break. */
export function stripHtmlTags(html: string | null | undefined): string {
  const text = String(html ?? '')
    .replace(/<[^>]p>/g, '\n')
    .replace(/<[^>]*>/g, '');
  return entities.reduce((now, [entity, sign]) => now.replace(entity, sign), text);
}
