export interface Tab {
  /** The name of the child route. */
  name: string;
  text: string;
  icon: string;
  path: string;
}

/** A tab joins with its page. */
export const tabMap: Tab[] = [
  { name: '', text: '홈', icon: 'home', path: '/' },
  { name: 'post', text: '배달픽', icon: 'color-wand', path: '/post' },
  { name: 'cart', text: '장바구니', icon: 'cart', path: '/cart' },
  { name: 'order', text: '주문', icon: 'receipt', path: '/order' },
  { name: 'myinfo', text: '내정보', icon: 'person', path: '/myinfo' },
];

/** Whether an address belongs to a tab; the home tab's is the root itself, with or without a query. */
export function matchPath({ path }: Pick<Tab, 'path'>, url: string): boolean {
  return path === '/' ? url === '/' || url.startsWith('/?') : url.startsWith(path);
}
