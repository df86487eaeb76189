/**
 * Changes of a stored value take turns, so that each starts from what the one before it has stored:
 * two quick taps would lose one otherwise.
 *
 *   private readonly inTurn = inTurn();
 *   add = (row: Row) => this.inTurn(async () => this.write([row, ...(await this.read())]));
 */
export function inTurn(): <T>(change: () => Promise<T>) => Promise<T> {
  let last: Promise<unknown> = Promise.resolve();
  return (change) => {
    const turn = last.then(change);
    last = turn.catch(() => undefined);
    return turn;
  };
}
