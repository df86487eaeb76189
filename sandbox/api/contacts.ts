import { routes, refuse, invalid, signedIn } from './context';
import { stamp } from '../city/dates';
import { word } from '../city/save';

export const appContacts = [
  { name: 'KakaoTalk', sub_name: '채팅문의', type: 'kakao', value: 'https://chat.tovelo.example/help' },
  { name: 'help@tovelo.example', sub_name: '이메일', type: 'mailto', value: 'help@tovelo.example' },
  { name: '+84 236 382 0000', sub_name: '전화문의', type: 'tel', value: '842363820000' },
];

/** The operator's own help: ways to reach it, what many ask, and what people write. */
export const contacts = routes({
  'GET /contact/index': ({ city, locale }) => ({
    app_contacts: appContacts,
    often_notices: city.notices
      .of('help')
      .map(({ id, title, created_at }) => ({ id, title: title[locale], created_at })),
  }),

  'POST /contacts': (context) => {
    const user = signedIn(context);
    const description = word(context.body['description']);
    if (!description) throw refuse(422, invalid);
    context.tables.inquiries.add({ user_id: user.id, description, created_at: stamp(context.now) });
    return {};
  },
});
