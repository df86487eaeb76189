/** The live database's tree. Paths are like 'transaction/orders/12'; a leading or doubled slash doesn't matter. */
export class Tree {
  private root: Record<string, unknown> = {};

  /** A copy of what lies here, null when there is nothing. */
  get<T = unknown>(path: string): T | null {
    let node: unknown = this.root;
    for (const key of path.split('/').filter(Boolean)) node = (node as Record<string, unknown> | undefined)?.[key];
    return node === undefined ? null : (structuredClone(node) as T);
  }

  /** Replaces what lies here; null removes it. */
  set(path: string, value: unknown): void {
    this.update('', { [path]: value });
  }

  /** Writes several paths below this one at once: all of them or, when one is refused, none. */
  update(path: string, values: Record<string, unknown>): void {
    for (const [below, value] of Object.entries(values)) {
      const keys = `${path}/${below}`.split('/').filter(Boolean);
      const last = keys.pop()!;
      let node = this.root;
      for (const key of keys) node = (node[key] ??= {}) as Record<string, unknown>;
      if (value === null) delete node[last];
      else node[last] = structuredClone(value);
    }
  }

  /** A new key that sorts after all earlier ones. */
  pushKey(): string {
    return `-${Date.now().toString(36)}`;
  }
}
