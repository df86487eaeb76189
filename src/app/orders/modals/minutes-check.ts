export interface MinutesRule {
  /** What to say when the field is empty; without it, empty is fine. */
  missing?: string;
  most?: number;
}

/** The whole number in a field, or what is wrong with it. An emptied field holds no value. */
export function checkMinutes(text: string, { missing, most }: MinutesRule): { minutes?: number; wrong?: string } {
  const typed = text.trim();
  if (!typed) return missing ? { wrong: missing } : {};
  if (!/^\d+$/.test(typed)) return { wrong: '숫자로만 입력해 주세요' };
  const minutes = Number(typed);
  return most !== undefined && minutes > most
    ? { wrong: '조리(준비)시간은  60분이상으로 설정할 수 없습니다' }
    : { minutes };
}
