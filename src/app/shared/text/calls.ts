/** A literal and what follows it: the next one or the end. */
const literal =
  /\s*(?:(event)|(-?\d+(?:\.\d+)?|true|false|null|"(?:[^"\\\n]|\\.)*")|'((?:[^'\\\n]|\\.)*)')\s*(?:,(?=\s*\S)|$)/y;

/**
 * Reads a click handler in markup of the backend, like `ChatPage.openItem(3, event)`: one call with
 * literal arguments. Undefined for anything else.
 */
export function readCall(handler: string, event?: Event): { name: string; args: unknown[] } | undefined {
  const open = handler.indexOf('(');
  const close = handler.lastIndexOf(')');
  const rest = handler.slice(close + 1).replace(/\s+/g, '');
  if (open < 0 || close < open || !/^;?(returnfalse;?)?$/.test(rest)) return undefined;
  const written = handler.slice(open + 1, close).trim();
  const args: unknown[] = [];
  literal.lastIndex = 0;
  while (literal.lastIndex < written.length) {
    const found = literal.exec(written);
    if (!found) return undefined;
    const [, isEvent, plain, quoted] = found;
    try {
      args.push(isEvent ? event : (JSON.parse(plain ?? inDoubleQuotes(quoted)) as unknown));
    } catch {
      return undefined;
    }
  }
  return {
    name: handler
      .slice(0, open)
      .trim()
      .replace(/^window\./, ''),
    args,
  };
}

const inDoubleQuotes = (text: string) =>
  `"${text.replace(/\\.|"/g, (part) => (part === "\\'" ? "'" : part === '"' ? '\\"' : part))}"`;
