import { Injectable, inject } from '@angular/core';
import { merge } from 'rxjs';

import { OrderCalls } from './order-calls';
import { jobSteps } from './steps/job-steps';
import { orderSteps } from './steps/order-steps';
import { questionSteps } from './steps/question-steps';
import { stepsOf } from './steps/step';

export type { DeliveryChoice } from './steps/order-steps';
export type { Taken } from './steps/step';

/**
 * All changes of status and deliverer, for orders, agencies' jobs and questions: first in the backend, then in the live
 * database. `steps/step.ts` has the way that all of them go.
 *
 *   const { answer, outcome } = await this.steps.orders.take(order, orderStatus.arrived);
 */
@Injectable({ providedIn: 'root' })
export class Steps {
  private readonly calls = inject(OrderCalls);
  private readonly order = orderSteps();
  private readonly job = jobSteps();

  readonly orders = stepsOf('order', this.order.status);
  /** Who brings an order, as its shop chooses. */
  readonly assignments = stepsOf('delivery', this.order.deliverer);
  readonly jobs = stepsOf('delivery_order', this.job.status);
  /** Which deliverer an agency sends with a job; nobody when the agency takes it back, or the deliverer gives it back. */
  readonly sendings = stepsOf('delivery_worker', this.job.deliverer);
  readonly questions = stepsOf('question', questionSteps());

  private readonly all = [this.orders, this.assignments, this.jobs, this.sendings, this.questions];

  /** Emits when something is left to finish although the line is up. */
  readonly left = merge(this.calls.left, ...this.all.map(({ left }) => left));

  /** Finishes all that has only reached the backend. */
  async finish(): Promise<void> {
    // The calls afterwards, as the steps may have added some.
    await Promise.all(this.all.map((kind) => kind.finish())).finally(() => this.calls.finish());
  }
}
