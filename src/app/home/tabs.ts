import {
  cart,
  cartOutline,
  chatbubbles,
  chatbubblesOutline,
  colorWand,
  colorWandOutline,
  home,
  homeOutline,
  person,
  personOutline,
} from '@/shared/page/first-icons';

export interface Tab {
  /** The name of the child route. */
  name: string;
  text: string;
  icon: string;
  /** The icon while another tab is open. */
  outline: string;
  path: string;
}

/** A new tab also needs its page, under the same name, in `TabsPageModule`. */
export const tabMap: Tab[] = [
  { name: '', text: '홈', icon: home, outline: homeOutline, path: '/' },
  { name: 'post', text: '배달픽', icon: colorWand, outline: colorWandOutline, path: '/post' },
  { name: 'cart', text: '장바구니', icon: cart, outline: cartOutline, path: '/cart' },
  { name: 'order', text: '주문톡', icon: chatbubbles, outline: chatbubblesOutline, path: '/order' },
  { name: 'myinfo', text: '내정보', icon: person, outline: personOutline, path: '/myinfo' },
];

/** Whether an address belongs to a tab; the home tab's is the root itself, with or without a query. */
export function matchPath({ path }: Pick<Tab, 'path'>, url: string): boolean {
  return path === '/' ? url === '/' || url.startsWith('/?') : url.startsWith(path);
}
