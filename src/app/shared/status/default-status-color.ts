import { Pipe, PipeTransform } from '@angular/core';

const colors: Record<string, string> = {
  pending: 'medium',
  'temporary-completed': 'tertiary',
  completed: 'success',
  canceled: 'danger',
  refunded: 'medium',
  paid: 'success',
  'refund-pending': 'tertiary',
  processing: 'tertiary',
};

/** The status of payments, invoices, requests for biz money and the like. */
@Pipe({ name: 'defaultStatusColor' })
export class DefaultStatusColorPipe implements PipeTransform {
  transform(status: string | null | undefined): string {
    return colors[status ?? ''] ?? 'medium';
  }
}
