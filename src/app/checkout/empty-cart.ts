import { EmptyState } from '@/shared/lists/empty';

export const emptyCart: EmptyState = {
  title: '장바구니가 비었어요',
  image_name: 'cart-empty.png',
  button_text: '메뉴담으러가기',
  button_link: '/category-shops',
};
