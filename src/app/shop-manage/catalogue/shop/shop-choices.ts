import { Choice } from '../fields/choice';

const weekdays = ['월요일', '화요일', '수요일', '목요일', '금요일', '토요일', '일요일'];

/** Weekdays for rows of weekly hours. */
export const filterWeekOptions: Choice[] = weekdays.map((label, value) => ({ value, label }));
/** Weekdays for the days on which a shop is closed, which are stored as texts. */
export const weeklyHolidayOptions: Choice[] = weekdays.map((label, value) => ({ value: String(value), label }));
/** Weeks of a month. */
export const weeklyHolidayWeeksOptions: Choice[] = ['1', '2', '3', '4', '5'].map((text) => ({ value: text, text }));
