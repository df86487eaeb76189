import { refuse, routes } from './context';

/** Values and the keys of their labels. */
const groups: Record<string, Record<string, string>> = {
  telephone: {
    '84': '베트남',
    '82': '대한민국',
    '63': '필리핀',
    '66': '태국',
    '81': '일본',
    '86': '중국',
    '65': '싱가포르',
    '60': '말레이시아',
    '62': '인도네시아',
    '1': '미국',
  },
  lang: { ko: '한국어', en: '영어', vi: '베트남어', ja: '일본어', zh: '중국어', th: '태국어' },
  locale: { ko: '한국어', en: '영어', vi: '베트남어', ja: '일본어', zh: '중국어', th: '태국어' },
  payment: {
    'meet-cash': '만나서 현금결제',
    'meet-card': '만나서 카드결제',
    'online-card': '온라인 결제',
    'bank-transfer': '계좌이체',
  },
  'payment-method': { 'bank-transfer': '계좌이체', 'online-card': '온라인 결제' },
  currency: { VND: 'VND', KRW: 'KRW', USD: 'USD' },
  'default-status': { pending: '대기', completed: '완료', canceled: '취소' },
  'process-status': { pending: '대기', processing: '진행중', completed: '완료' },
  'shop-order-cancel-message': {
    ingredient: '재료 소진',
    closing: '영업 마감',
    'no-answer': '고객 무응답',
  },
  'user-order-cancel-message': { change: '주문 내용 변경', 'no-answer': '상점 무응답' },
  industry: { food: '음식점', mart: '마트', service: '서비스' },
  nationality: { VN: '베트남', KR: '대한민국', JP: '일본', CN: '중국', TH: '태국', US: '미국' },
};

const options = (id: string) => Object.entries(groups[id] ?? {}).map(([value, label]) => ({ value, label }));

export const codeGroups = routes({
  'GET /code-groups-by-id/:id': ({ params }) => {
    const { id = '' } = params;
    if (!Object.hasOwn(groups, id)) throw refuse(404, 'Not found.');
    return options(id);
  },
  'GET /code-groups-by-id-multi': ({ query }) => {
    const known = (query['group_ids'] ?? '').split(',').filter((id) => Object.hasOwn(groups, id));
    return Object.fromEntries(known.map((id) => [id, options(id)]));
  },
  'GET /code-groups-delivery-types': () => [
    { value: 'app', label: '배달' },
    { value: 'etc', label: '채팅협의' },
  ],
});
