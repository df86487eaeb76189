import { BreadcrumbLink } from '@/shared/lists/trail';

/** Where a shop's orders stand in its back office. */
export const ordersTrail: BreadcrumbLink[] = [
  { label: 'Home', href: '/' },
  { label: '내정보', href: '/myinfo' },
  { label: '대시보드', href: '/ceo-home' },
  { label: '주문관리', href: '' },
];
