import type { Agency } from '../city/records';
import { said } from '../city/words';
import { routes, type Ask } from './context';

const view = (agency: Agency, { locale }: Ask) => ({
  id: agency.id,
  name: said(agency, 'name', locale),
  thumb_url: agency.thumb_url,
});

export const agencies = routes({
  'GET /agencies/my/ids': ({ city, user }) => (user ? city.agencies.of(user.id).map(({ id }) => id) : []),

  'GET /agencies': (ask) =>
    ask.city.agencies
      .all()
      .filter((agency) => !ask.query['filter_city'] || agency.city === ask.query['filter_city'])
      .map((agency) => view(agency, ask)),
});
