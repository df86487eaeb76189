import type { FastifyInstance } from 'fastify';

/**
 * Plays Kakao's web library: it asks for a name instead of a KakaoTalk account. The same name is the same person again.
 */
const library = `window.Kakao = {
  init() {},
  Auth: {
    login({ success, fail }) {
      const name = window.prompt('KakaoTalk');
      if (!name) return fail(new Error('closed'));
      this.name = name;
      success({ access_token: 'sandbox', refresh_token: 'sandbox' });
    },
    setAccessToken() {},
    logout() {},
  },
  API: {
    request({ success }) {
      const { name } = window.Kakao.Auth;
      const [nickname, host] = name.split('@');
      const id = [...name].reduce((sum, letter) => (sum * 31 + letter.codePointAt(0)) % 1e9, 7);
      success({ id, properties: { nickname }, kakao_account: host ? { email: name, is_email_valid: true } : {} });
    },
  },
};
`;

export function kakao(app: FastifyInstance): void {
  app.get('/sandbox/kakao.js', (_request, reply) => reply.type('text/javascript').send(library));
}
