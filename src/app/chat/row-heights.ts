const guess = 64;

export interface Drawn {
  from: number;
  to: number;
  /** The height of the rows that aren't drawn, above and below. */
  above: number;
  below: number;
}

/** Row heights of a list that is laid out from its end: as measured, or else the usual height. */
export class RowHeights {
  private readonly measured = new Map<string, number>();

  of = (id: string): number => this.measured.get(id) ?? guess;

  /** Returns whether the height differs from the one assumed so far. */
  measure(id: string, height: number): boolean {
    const isNews = Math.abs(this.of(id) - height) > 0.5;
    this.measured.set(id, height);
    return isNews;
  }

  /** How much lies between a row's lower edge and the end of the list. */
  after(ids: readonly string[], id: string): number {
    let sum = 0;
    for (let i = ids.length - 1; i >= 0 && ids[i] !== id; i--) sum += this.of(ids[i]);
    return sum;
  }

  /** The rows to draw for a screen that ends so far above the list's end. */
  draw(ids: readonly string[], end: number, screen: number, margin: number): Drawn {
    let to = ids.length;
    let below = 0;
    while (to > 1 && below + this.of(ids[to - 1]) < end - margin) below += this.of(ids[--to]);
    let from = to;
    let top = below;
    while (from > 0 && top < end + screen + margin) top += this.of(ids[--from]);
    return { from, to, above: from * guess, below };
  }

  /** The row that the screen's lower edge cuts, and how much of it and of the list lies under that edge. */
  rowAt(ids: readonly string[], end: number): { id: string; under: number } | undefined {
    let sum = 0;
    for (let i = ids.length - 1; i >= 0; i--) {
      const height = this.of(ids[i]);
      if (sum + height > end) return { id: ids[i], under: end - sum };
      sum += height;
    }
    return undefined;
  }
}
