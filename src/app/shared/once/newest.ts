import { signal } from '@angular/core';
import { Observable, ObservableInput, Subject, defer, finalize, from, takeUntil } from 'rxjs';

/**
 * Of several requests for the same thing only the newest may answer: a search while typing, a price
 * quote, what depends on the chosen address. An overtaken one is cancelled and ends without a value.
 *
 *   private readonly quote = new Newest();
 *
 *   askPrice() {
 *     this.quote.run(this.orders.getShipPrice(this.form.value)).subscribe((price) => this.price.set(price));
 *   }
 *
 * `quote.loading()` is true until the newest one has ended, failed or not.
 */
export class Newest {
  private readonly overtaken = new Subject<void>();
  private readonly running = signal(false);
  readonly loading = this.running.asReadonly();

  run<T>(request: ObservableInput<T>): Observable<T> {
    return defer(() => {
      this.cancel();
      this.running.set(true);
      return from(request).pipe(
        takeUntil(this.overtaken),
        finalize(() => this.running.set(false)),
      );
    });
  }

  cancel(): void {
    this.overtaken.next();
  }
}
