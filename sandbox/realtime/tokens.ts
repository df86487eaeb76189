import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';

/** What a token may be used for, and for nothing else. */
type Use = 'custom' | 'id' | 'refresh';

export interface Visitor {
  userId: string;
  /** When the token ends, in milliseconds. */
  until: number;
}

export const hour = 3600;
const lives: Record<Use, number> = { custom: hour, id: hour, refresh: 365 * 24 * hour };

/** Issues and checks the tokens of this process; those of an earlier one are strangers. */
export class Tokens {
  private readonly secret = randomBytes(32);

  issue(use: Use, userId: string): string {
    const now = Math.floor(Date.now() / 1000);
    const claims = {
      aud: use,
      sub: userId,
      user_id: userId,
      iat: now,
      auth_time: now,
      exp: now + lives[use],
      firebase: { sign_in_provider: 'custom', identities: {} },
    };
    const text = [{ alg: 'HS256', typ: 'JWT' }, claims]
      .map((part) => Buffer.from(JSON.stringify(part)).toString('base64url'))
      .join('.');
    return `${text}.${this.sign(text).toString('base64url')}`;
  }

  /** Who the token stands for; nobody when it was made elsewhere, for another use, or has ended. */
  check(use: Use, token: unknown): Visitor | undefined {
    const [, text, claims, signature] = /^([\w-]+\.([\w-]+))\.([\w-]+)$/.exec(String(token)) ?? [];
    if (!text) return undefined;
    const given = Buffer.from(signature, 'base64url');
    const own = this.sign(text);
    if (given.length !== own.length || !timingSafeEqual(given, own)) return undefined;
    const { aud, sub, exp } = JSON.parse(Buffer.from(claims, 'base64url').toString()) as Record<string, unknown>;
    const until = Number(exp) * 1000;
    return aud === use && until > Date.now() ? { userId: String(sub), until } : undefined;
  }

  private sign(text: string): Buffer {
    return createHmac('sha256', this.secret).update(text).digest();
  }
}
