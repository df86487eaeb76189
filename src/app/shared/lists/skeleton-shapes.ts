/** A grey shape, or how several stand together. Widths are parts of the container, sizes in px. */
export type Shape =
  | { kind: 'bar'; width: number; size: 'text' | 'heading' | 'small' | number; end?: boolean; center?: boolean }
  | { kind: 'box'; width?: number; height: number; round?: number; center?: boolean }
  | { kind: 'row'; parts: { span?: number; of: Shape[] }[] }
  | { kind: 'card'; of: Shape[] }
  | { kind: 'rule' }
  | { kind: 'band'; height: number }
  | { kind: 'gap'; height: number };

const bar = (width: number, size: 'text' | 'heading' | 'small' | number = 'text'): Shape => ({
  kind: 'bar',
  width,
  size,
});
const heading = (width: number) => bar(width, 'heading');
const small = (width: number) => bar(width, 'small');
const center = (width: number, size: 'text' | 'heading' = 'text'): Shape => ({
  kind: 'bar',
  width,
  size,
  center: true,
});
const box = (width: number, height = width, round = 16): Shape => ({ kind: 'box', width, height, round });
/** Over the whole width; with square corners, from edge to edge of the screen. */
const wide = (height: number, round = 0): Shape => ({ kind: 'box', height, round });
const round = (size: number) => box(size, size, size);
const rule: Shape = { kind: 'rule' };
const band = (height: number): Shape => ({ kind: 'band', height });
const gap = (height: number): Shape => ({ kind: 'gap', height });
const columns = (...parts: [span: number, ...of: Shape[]][]): Shape => ({
  kind: 'row',
  parts: parts.map(([span, ...of]) => ({ span, of })),
});
/** A picture, then what stands beside it; or the other way round. */
const beside = (picture: Shape, ...of: Shape[]): Shape => ({
  kind: 'row',
  parts: [{ of: [picture] }, { span: 0, of }],
});
const before = (picture: Shape, ...of: Shape[]): Shape => ({
  kind: 'row',
  parts: [{ span: 0, of }, { of: [picture] }],
});
const times = (count: number, ...of: Shape[]): Shape[] => Array.from({ length: count }, () => of).flat();
const lines = (count: number) => times(count, bar(100));
const ornament: Shape[] = [gap(40), { kind: 'box', width: 75, height: 4, round: 2, center: true }, gap(40)];

const four = [heading(50), bar(80), bar(60), bar(80)];
const shopRow = [beside(box(70), ...four), rule];
const productRow = [before(box(85), ...four), rule];
const plainRow = [bar(80), small(40), rule];

export interface SkeletonOptions {
  hideTitle: boolean;
  cardArray: number[];
  cardListArray: number[];
  /** Columns of twelve that a card takes on a wide screen. */
  size: number;
  /** The widths of a card's lines, the same in all cards of one skeleton. */
  widths: number[];
}

type Layout = Shape[] | ((options: SkeletonOptions) => Shape[]);

export const skeletons: Record<string, Layout> = {
  'discount-shops': times(6, { kind: 'card', of: [wide(142, 12)] }, gap(12)),
  'line-card': ({ cardArray, widths }) =>
    cardArray.map((count) => ({
      kind: 'card',
      of: [heading(90), rule, ...Array.from({ length: count }, (_, i) => [bar(widths[i] ?? 100), rule]).flat()],
    })),
  'line-card-list': ({ cardListArray, widths }) =>
    cardListArray.map((count) => ({
      kind: 'card',
      of: [
        heading(90),
        ...Array.from({ length: count }, (_, i) => {
          const width = widths[i] ?? 100;
          return columns([4, bar(width)], [8, { kind: 'bar', width, size: 'text', end: true }]);
        }),
      ],
    })),
  'main-products': [
    heading(25),
    { kind: 'row', parts: Array.from({ length: 11 }, () => ({ of: [box(125), bar(60, 10), bar(30, 10)] })) },
  ],
  'massage-shop': times(7, wide(225, 16), bar(40), bar(80), rule, bar(70), gap(16)),
  base: [heading(25), ...times(3, ...productRow), heading(25), ...times(3, ...shopRow)],
  shop: ({ hideTitle }) => [...(hideTitle ? [] : [heading(25)]), ...times(10, ...shopRow)],
  product: times(9, ...productRow),
  order: [heading(25), ...times(9, beside(round(90), ...four), rule)],
  list: times(12, ...plainRow),
  chats: times(12, beside(round(48), bar(80), small(40)), rule),
  item: times(12, ...plainRow),
  'menu-list': times(2, beside(box(56), heading(80), bar(40)), rule),
  'menu-list-full': times(
    14,
    { kind: 'row', parts: [{ of: [gap(10), box(80)] }, { span: 0, of: [heading(80), bar(40), bar(30)] }] },
    rule,
  ),
  'detail-list': times(9, ...four, rule),
  'shop-detail-base': [center(50, 'heading'), center(80), center(70), center(30), rule, ...lines(5), rule],
  'shop-detail-photo': [wide(225), heading(30), heading(50), bar(70)],
  'shop-detail': [
    columns([3, wide(70, 16)], [3, wide(70, 16)], [3, wide(70, 16)], [3, wide(70, 16)]),
    columns([3, bar(100)], [3, bar(100)], [3, bar(100)], [3, bar(100)]),
    ...lines(11),
  ],
  'shop-card': times(
    2,
    {
      kind: 'card',
      of: [beside(box(125), bar(50), bar(30)), ...times(8, columns([5, bar(100)], [7, bar(100)]))],
    },
    gap(12),
  ),
  data: times(5, heading(100), ...times(4, columns([4, bar(100)], [8, bar(100)])), band(8)),
  'product-select': [wide(240), heading(40), bar(70), bar(50)],
  'product-shop-comment': times(
    5,
    wide(244, 16),
    columns([7, bar(40)], [5]),
    bar(60),
    bar(80),
    bar(70),
    bar(65),
    ...ornament,
  ),
  'post-list': [wide(250), ...times(2, small(50), heading(60), ...lines(5), ...ornament)],
  'post-detail': [
    wide(150),
    { kind: 'bar', width: 30, size: 'small', end: true },
    center(70),
    center(70),
    heading(50),
    bar(40),
    ...ornament,
    ...lines(11),
    ...ornament,
  ],
  'shop-description': [bar(40), bar(70), bar(60), bar(40), bar(80), bar(40), bar(70), band(6)],
  'review-header': [
    columns([5, { kind: 'box', width: 60, height: 55, round: 16, center: true }], [7, ...times(5, bar(70, 10))]),
    band(6),
    gap(21),
    bar(20),
    bar(40),
    gap(30),
    bar(100),
  ],
  review: times(7, bar(25), small(45), bar(55), bar(45), bar(35), bar(25), rule),
};

/** No name means a list of shops; one that isn't known draws nothing. */
export function shapesOf(type: string | null | undefined, options: SkeletonOptions): Shape[] {
  const name = type || 'shop';
  const layout = Object.hasOwn(skeletons, name) ? skeletons[name] : [];
  return typeof layout === 'function' ? layout(options) : layout;
}
