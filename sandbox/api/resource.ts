/** How a page of a list arrives; `page` counts from 1. */
export interface Page<T> {
  data: T[];
  total: number;
  has_next_page: boolean;
}

/**
 * The page that the query asks for:
 *
 *   'GET /promotions': ({ city, query }) => paged(city.promotions.all(), query),
 */
export function paged<T>(rows: T[], query: Record<string, string | undefined>, size = 20): Page<T> {
  const page = Math.max(1, Math.trunc(Number(query['page'])) || 1);
  const end = page * size;
  return { data: rows.slice(end - size, end), total: rows.length, has_next_page: end < rows.length };
}
