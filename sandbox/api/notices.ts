import type { Notice } from '../city/records';
import { paged } from './resource';
import { refuse, routes, type Ask } from './context';

const row = (notice: Notice, { locale }: Ask) => ({
  id: notice.id,
  title: notice.title[locale],
  created_at: notice.created_at,
  category: notice.category,
});

const newest = (ask: Ask, category: Notice['category']) =>
  paged(
    ask.city.notices
      .of(category)
      .reverse()
      .map((notice) => row(notice, ask)),
    ask.query,
  );

export const notices = routes({
  'GET /notices-user': (ask) => newest(ask, 'user'),
  'GET /notices-owner': (ask) => newest(ask, 'owner'),
  'GET /notices/:id': (ask) => {
    const notice = ask.city.notices.get(ask.params['id']);
    if (!notice) throw refuse(404, 'Not found.');
    return { ...row(notice, ask), description: notice.description[ask.locale] };
  },
});
