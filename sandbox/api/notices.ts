import type { Notice } from '../city/records';
import { paged } from './resource';
import { refuse, routes, type RequestContext } from './context';

const row = (notice: Notice, { locale }: RequestContext) => ({
  id: notice.id,
  title: notice.title[locale],
  created_at: notice.created_at,
  category: notice.category,
});

const newest = (context: RequestContext, category: Notice['category']) =>
  paged(
    context.city.notices
      .of(category)
      .reverse()
      .map((notice) => row(notice, context)),
    context.query,
  );

export const notices = routes({
  'GET /notices-user': (context) => newest(context, 'user'),
  'GET /notices-owner': (context) => newest(context, 'owner'),
  'GET /notices/:id': (context) => {
    const notice = context.city.notices.get(context.params['id']);
    if (!notice) throw refuse(404, 'Not found.');
    return { ...row(notice, context), description: notice.description[context.locale] };
  },
});
