export type HomeSegment = 'dashboard' | 'shop' | 'manage';

/** The parts of the homes of owners and of the operator's people. */
export const homeSegments: { id: HomeSegment; text: string }[] = [
  { id: 'dashboard', text: '대시보드' },
  { id: 'shop', text: '상점관리' },
  { id: 'manage', text: '관리메뉴' },
];
