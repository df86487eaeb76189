const entities: [RegExp, string][] = [
  [/&amp;/g, '&'],
  [/&nbsp;|\u00a0/g, ' '],
  [/&lt;/g, '<'],
  [/&gt;/g, '>'],
  [/&quot;/g, '"'],
  [/&#39;/g, "'"],
];

/** Plain text for messages; a paragraph ends with a line break, and so does a point of a list. */
export function stripHtmlTags(html: string | null | undefined): string {
  const text = String(html ?? '')
    .replace(/(<\/p>)?\s*<\/li>\s*|<\/p>/g, '\n')
    .replace(/<[^>]*>/g, '');
  return entities.reduce((now, [entity, sign]) => now.replace(entity, sign), text);
}
