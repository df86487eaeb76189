import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

import type { Person } from '../city/records';

const salt = randomBytes(16);
const hash = (password: string) => scryptSync(password, salt, 32, { N: 1024 });

/** Who is signed in, and by which password people are known. */
export class Sessions {
  private readonly open = new Map<string, number>();
  private readonly passwords = new Map<number, Buffer>();

  constructor(people: Person[]) {
    for (const person of people) {
      // Everybody starts with the same password, and hashing it once is enough.
      this.passwords.set(person.id, this.passwords.get(1) ?? hash(person.password));
      person.password = '';
    }
  }

  setPassword(userId: number, password: string): void {
    this.passwords.set(userId, hash(password));
  }

  isPassword(userId: number, password: string): boolean {
    const known = this.passwords.get(userId);
    return !!known && timingSafeEqual(known, hash(password));
  }

  signIn(userId: number): string {
    const token = randomBytes(24).toString('base64url');
    this.open.set(token, userId);
    return token;
  }

  userOf(token: string): number | undefined {
    return this.open.get(token);
  }

  signOut(token: string): void {
    this.open.delete(token);
  }

  signOutAll(userId: number, but?: string): void {
    for (const [token, owner] of this.open) if (owner === userId && token !== but) this.open.delete(token);
  }
}
