import type { CodeGroupOption } from '../../src/app/core/records/code-group';
import { refuse, routes } from './context';

/** Choices that the app gets from the backend, such as the reasons for cancelling an order. */
const groups: Record<string, CodeGroupOption[]> = {
  telephone: [
    { value: '84', label: '베트남' },
    { value: '82', label: '대한민국' },
    { value: '63', label: '필리핀' },
    { value: '66', label: '태국' },
    { value: '81', label: '일본' },
    { value: '86', label: '중국' },
    { value: '65', label: '싱가포르' },
    { value: '60', label: '말레이시아' },
    { value: '62', label: '인도네시아' },
    { value: '1', label: '미국' },
  ],
  lang: [
    { value: 'ko', label: '한국어' },
    { value: 'en', label: '영어' },
    { value: 'vi', label: '베트남어' },
    { value: 'ja', label: '일본어' },
    { value: 'zh', label: '중국어' },
    { value: 'th', label: '태국어' },
  ],
  payment: [
    { value: 'online-card', label: '온라인 결제' },
    { value: 'meet-cash', label: '만나서 현금결제' },
    { value: 'meet-card', label: '만나서 카드결제' },
    { value: 'bank-transfer', label: '계좌이체' },
    { value: 'gcash', label: 'GCASH' },
  ],
  'payment-method': [
    { value: 'bank-transfer', label: '계좌이체' },
    { value: 'online-card', label: '온라인 결제' },
  ],
  currency: [
    { value: 'VND', label: 'VND' },
    { value: 'KRW', label: 'KRW' },
    { value: 'USD', label: 'USD' },
  ],
  'default-status': [
    { value: 'pending', label: '대기' },
    { value: 'temporary-completed', label: '임시완료' },
    { value: 'processing', label: '처리중' },
    { value: 'completed', label: '완료' },
    { value: 'canceled', label: '취소' },
    { value: 'paid', label: '결제완료' },
    { value: 'refund-pending', label: '환불요청대기' },
    { value: 'refunded', label: '환불완료' },
  ],
  'order-invoice-status': [
    { value: 'pending', label: '결제대기' },
    { value: 'paid', label: '결제완료' },
    { value: 'completed', label: '정산완료' },
    { value: 'refund-pending', label: '환불요청대기' },
    { value: 'refunded', label: '환불완료' },
  ],
  'shop-invoice-status': [
    { value: 'pending', label: '대기' },
    { value: 'processing', label: '처리중' },
    { value: 'completed', label: '정산완료' },
  ],
  'shop-invoice-category': [
    { value: 'order', label: '주문' },
    { value: 'point', label: '포인트' },
  ],
  'remittance-method': [
    { value: 'bank-transfer', label: '계좌이체' },
    { value: 'cash', label: '현금' },
  ],
  'shop-transaction-category': [
    { value: 'charge', label: '충전' },
    { value: 'order-point', label: '포인트사용' },
    { value: 'review-point', label: '리뷰적립포인트' },
    { value: 'advertising', label: '광고' },
  ],
  'process-status': [
    { value: 'reception', label: '접수' },
    { value: 'processing', label: '처리중' },
    { value: 'completed', label: '완료' },
  ],
  'todo-type': [
    { value: 'custom', label: '직접 등록' },
    { value: 'order', label: '주문' },
    { value: 'inspection-word', label: '금지어' },
    { value: 'complaint', label: '신고' },
    { value: 'owner-join', label: '상점가입요청서' },
    { value: 'shop-task', label: '입점 요청' },
  ],
  'shop-task-status': [
    { value: 'pending', label: '대기' },
    { value: 'processing', label: '처리중' },
    { value: 'completed', label: '완료' },
  ],
  'shop-task-inflow': [
    { value: 'friend', label: '지인 소개' },
    { value: 'search', label: '인터넷 검색' },
    { value: 'sns', label: 'SNS' },
    { value: 'visit', label: '담당자 방문' },
    { value: 'etc', label: '기타' },
  ],
  'shop-order-cancel-message': [
    { value: 'ingredient', label: '재료 소진' },
    { value: 'closing', label: '영업 마감' },
    { value: 'no-answer', label: '고객 무응답' },
  ],
  'user-order-cancel-message': [
    { value: 'change', label: '주문 내용 변경' },
    { value: 'no-answer', label: '상점 무응답' },
  ],
  industry: [
    { value: 'food', label: '음식점' },
    { value: 'mart', label: '마트' },
    { value: 'massage', label: '마사지' },
    { value: 'flower', label: '꽃·선물' },
  ],
  nationality: [
    { value: 'VN', label: '베트남' },
    { value: 'KR', label: '대한민국' },
    { value: 'JP', label: '일본' },
    { value: 'CN', label: '중국' },
    { value: 'TH', label: '태국' },
    { value: 'US', label: '미국' },
  ],
};
groups['locale'] = groups['lang'];

export const typesOfTodos = groups['todo-type'].map(({ value }) => value);

export const optionsOf = (group: string): CodeGroupOption[] => groups[group];

/** What the app calls a value; it looks the words up in its own tables. */
export const labelIn = (group: string, value: string): string =>
  groups[group].find((option) => option.value === value)?.label ?? value;

export const codeGroups = routes({
  'GET /code-groups-by-id/:id': ({ params }) => {
    const { id = '' } = params;
    if (!Object.hasOwn(groups, id)) throw refuse(404, 'Not found.');
    return groups[id];
  },
  'GET /code-groups-by-id-multi': ({ query }) => {
    const known = (query['group_ids'] ?? '').split(',').filter((id) => Object.hasOwn(groups, id));
    return Object.fromEntries(known.map((id) => [id, groups[id]]));
  },
  'GET /code-groups-delivery-types': () => [
    { value: 'app', label: '배달' },
    { value: 'agency', label: '대행사' },
    { value: 'etc', label: '채팅협의' },
  ],
});
