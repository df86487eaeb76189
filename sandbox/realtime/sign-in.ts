import type { FastifyInstance, FastifyReply } from 'fastify';

import { hour, type Tokens } from './tokens';

/** The sign-in service, as far as a sign-in with a custom token goes. Bodies arrive as text. */
export function signIn(app: FastifyInstance, tokens: Tokens): void {
  const accounts = '/identitytoolkit.googleapis.com/v1/accounts';
  const renewal = '/securetoken.googleapis.com/v1/token';
  const refuse = (reply: FastifyReply, message: string) =>
    reply.code(400).send({ error: { code: 400, message, errors: [{ message, reason: 'invalid' }] } });

  for (const url of [`${accounts}::*`, renewal]) app.options(url, (_request, reply) => reply.code(204).send());

  app.post<{ Body: string }>(`${accounts}::signInWithCustomToken`, ({ body }, reply) => {
    const visitor = tokens.check('custom', fields(body).token);
    if (!visitor) return refuse(reply, 'INVALID_CUSTOM_TOKEN');
    return {
      idToken: tokens.issue('id', visitor.userId),
      refreshToken: tokens.issue('refresh', visitor.userId),
      expiresIn: String(hour),
      isNewUser: false,
    };
  });

  // A token of an earlier run counts as ended, so that the client signs out and the app signs in anew.
  app.post<{ Body: string }>(`${accounts}::lookup`, ({ body }, reply) => {
    const visitor = tokens.check('id', fields(body).idToken);
    if (!visitor) return refuse(reply, 'TOKEN_EXPIRED');
    return { users: [{ localId: visitor.userId, customAuth: true }] };
  });

  app.post<{ Body: string }>(renewal, ({ body }, reply) => {
    const visitor = tokens.check('refresh', new URLSearchParams(body).get('refresh_token'));
    if (!visitor) return refuse(reply, 'TOKEN_EXPIRED');
    const token = tokens.issue('id', visitor.userId);
    return {
      access_token: token,
      id_token: token,
      refresh_token: tokens.issue('refresh', visitor.userId),
      expires_in: String(hour),
      token_type: 'Bearer',
      user_id: visitor.userId,
    };
  });
}

function fields(body: string): Record<string, unknown> {
  try {
    return (JSON.parse(body) as Record<string, unknown> | null) ?? {};
  } catch {
    return {};
  }
}
