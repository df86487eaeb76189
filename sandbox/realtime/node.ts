import { createHash } from 'node:crypto';

/** What the tree holds: a value, or a branch without a prototype so that no key means anything special. */
export type Node = string | number | boolean | Branch;
export interface Branch {
  [key: string]: Node;
}

/** A write that the database turns down. Nothing of it has been applied. */
export class Refused extends Error {}

export const emptyBranch = (): Branch => Object.create(null) as Branch;

export const isBranch = (node: unknown): node is Branch => typeof node === 'object' && node !== null;

export function keysOf(path: string): string[] {
  return path.split('/').filter(Boolean);
}

export function below(node: Node | null, keys: readonly string[]): Node | null {
  for (const key of keys) {
    if (!isBranch(node)) return null;
    node = node[key] ?? null;
  }
  return node;
}

const wholeNumber = /^-?\d{1,10}$/;

function asNumber(key: string): number | undefined {
  if (!wholeNumber.test(key)) return undefined;
  const number = Number(key);
  return number === (number | 0) ? number : undefined;
}

/** Keys that are whole numbers come first and count as numbers; the others follow as text. */
export function compareKeys(a: string, b: string): number {
  if (a === b) return 0;
  const [x, y] = [asNumber(a), asNumber(b)];
  if (x !== undefined && y !== undefined) return x - y || a.length - b.length;
  if (x !== undefined || y !== undefined) return x !== undefined ? -1 : 1;
  return a < b ? -1 : 1;
}

export const sortedKeys = (branch: Branch): string[] => Object.keys(branch).sort(compareKeys);

/** A copy for the world outside: ordinary objects, keys in order. */
export function toPlain(node: Node | null): unknown {
  if (!isBranch(node)) return node;
  return Object.fromEntries(sortedKeys(node).map((key) => [key, toPlain(node[key])]));
}

const forbidden = /[.#$/[\]\u0000-\u001f\u007f]/;
const longestKey = 768;
const deepest = 32;

export function checkKeys(keys: readonly string[]): void {
  if (keys.length > deepest) throw new Refused(`Deeper than ${deepest} levels: ${keys.join('/')}`);
  for (const key of keys) {
    if (!key || forbidden.test(key) || Buffer.byteLength(key) > longestKey) {
      throw new Refused(`Invalid key: ${JSON.stringify(key)}`);
    }
  }
}

/**
 * Checks a value and turns it into a node, null when nothing is left of it. The placeholders of the
 * server are filled in: its time, and the sum with what lies at the same place `before`.
 */
export function toNode(value: unknown, before: Node | null, now: number, at: readonly string[]): Node | null {
  switch (typeof value) {
    case 'string':
    case 'boolean':
      return value;
    case 'undefined':
      return null;
    case 'number':
      if (Number.isFinite(value)) return value;
      break;
    case 'object': {
      if (value === null) return null;
      if ('.sv' in value) return fromServer(value['.sv'], before, now);
      const branch = emptyBranch();
      let empty = true;
      for (const [key, child] of Object.entries(value)) {
        const place = [...at, key];
        checkKeys(place);
        const node = toNode(child, below(before, [key]), now, place);
        if (node === null) continue;
        branch[key] = node;
        empty = false;
      }
      return empty ? null : branch;
    }
  }
  throw new Refused(`Not a value: ${String(value)} at ${at.join('/')}`);
}

function fromServer(placeholder: unknown, before: Node | null, now: number): Node {
  if (placeholder === 'timestamp') return now;
  const step = (placeholder as { increment?: unknown } | null)?.increment;
  if (typeof step !== 'number' || !Number.isFinite(step)) throw new Refused('Unknown server value');
  return typeof before === 'number' ? before + step : step;
}

/** The fingerprint by which a client says which value it has seen. */
export function hashOf(node: Node | null): string {
  if (node === null) return '';
  const text = isBranch(node)
    ? sortedKeys(node)
        .map((key) => `:${key}:${hashOf(node[key])}`)
        .join('')
    : `${typeof node}:${typeof node === 'number' ? bits(node) : node}`;
  return createHash('sha1').update(text).digest('base64');
}

function bits(number: number): string {
  const bytes = Buffer.alloc(8);
  bytes.writeDoubleBE(number);
  return bytes.toString('hex');
}
