/** A parsed condition of the rules. `names` has the values of `auth`, `root` and the other names. */
export type Condition = (names: Names) => unknown;
export type Names = Readonly<Record<string, unknown>>;

/** Something that the database can't work out. The whole condition then counts as not met. */
export class Fault extends Error {}

const token = /\s*(?:'([^']*)'|(\d+)|([$\w]+)|([!=<>]=|&&|\|\||[+!<>().]))/y;

type Token = { text: string; kind: 'text' | 'number' | 'name' | 'sign' };

function tokensOf(source: string): Token[] {
  const tokens: Token[] = [];
  token.lastIndex = 0;
  while (token.lastIndex < source.trimEnd().length) {
    const at = token.lastIndex;
    const [, text, number, name, sign] = token.exec(source) ?? [];
    if (text !== undefined) tokens.push({ kind: 'text', text });
    else if (number) tokens.push({ kind: 'number', text: number });
    else if (name) tokens.push({ kind: 'name', text: name });
    else if (sign) tokens.push({ kind: 'sign', text: sign });
    else throw new SyntaxError(`Not in the language of the rules: ${source.slice(at, at + 20)}`);
  }
  return tokens;
}

/** Operators, from the weakest binding to the strongest. */
const levels = [['||'], ['&&'], ['==', '!='], ['<', '<=', '>', '>='], ['+']];

const isLeaf = (value: unknown) => typeof value === 'string' || typeof value === 'number';

/** Texts and numbers add up, and are greater or less than their like. Nothing can be added to nothing. */
function joined(sign: string, a: unknown, b: unknown): unknown {
  if (sign === '==') return a === b;
  if (sign === '!=') return a !== b;
  if (!isLeaf(a) || !isLeaf(b) || (sign !== '+' && typeof a !== typeof b)) {
    throw new Fault(`${String(a)} ${sign} ${String(b)}`);
  }
  // Either both are numbers or it is a text that comes out.
  const [x, y] = [a as number, b as number];
  return { '+': () => x + y, '<': () => x < y, '<=': () => x <= y, '>': () => x > y, '>=': () => x >= y }[sign]!();
}

/** Reads a condition in the language of the live database, as far as ours need it. It may speak of what is `known`. */
export function conditionOf(source: string, known: readonly string[]): Condition {
  const tokens = tokensOf(source);
  const next = (...signs: string[]) => {
    const [first] = tokens;
    return first?.kind === 'sign' && signs.includes(first.text) ? tokens.shift()!.text : undefined;
  };
  const expect = (sign: string) => {
    if (!next(sign)) throw new SyntaxError(`${sign} is missing before ${tokens[0]?.text ?? 'the end'}: ${source}`);
  };

  function level(depth: number): Condition {
    if (depth === levels.length) return single();
    let left = level(depth + 1);
    for (let sign = next(...levels[depth]); sign; sign = next(...levels[depth])) {
      const [a, b] = [left, level(depth + 1)];
      if (sign === '||') left = (names) => a(names) || b(names);
      else if (sign === '&&') left = (names) => a(names) && b(names);
      else
        left = (
          (sign) => (names: Names) =>
            joined(sign, a(names), b(names))
        )(sign);
    }
    return left;
  }

  function single(): Condition {
    if (next('!')) {
      const value = single();
      return (names) => !value(names);
    }
    let value = next('(') ? inner() : word();
    while (next('.')) value = member(value, tokens.shift()!.text);
    return value;
  }

  function inner(): Condition {
    const value = level(0);
    expect(')');
    return value;
  }

  function word(): Condition {
    const { kind, text } = tokens.shift() ?? { kind: 'sign', text: 'the end' };
    if (kind === 'sign') throw new SyntaxError(`Unexpected ${text}: ${source}`);
    if (kind === 'text') return () => text;
    if (kind === 'number') return () => Number(text);
    const constants: Record<string, unknown> = { true: true, false: false, null: null };
    if (text in constants) return () => constants[text];
    if (!known.includes(text)) throw new SyntaxError(`Nothing is called ${text} here: ${source}`);
    return (names) => names[text];
  }

  /** A field or method of something that may be null: `auth.uid` is null without a sign-in. */
  function member(of: Condition, name: string): Condition {
    const get = (names: Names) => {
      const owner = of(names);
      if (typeof owner === 'string') return name === 'contains' ? (part: string) => owner.includes(part) : null;
      return (owner as Record<string, unknown> | null)?.[name] ?? null;
    };
    if (!next('(')) return get;
    const given = next(')') ? undefined : inner();
    return (names) => {
      const method = get(names);
      if (typeof method !== 'function') throw new Fault(`${name} of nothing`);
      return (method as (given: unknown) => unknown)(given?.(names));
    };
  }

  const condition = level(0);
  if (tokens.length) throw new SyntaxError(`Unexpected ${tokens[0].text}: ${source}`);
  return condition;
}
