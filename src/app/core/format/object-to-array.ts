import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** A record's values in the order of its keys, or the keys themselves. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'objectToArray' })
export class ObjectToArrayPipe implements PipeTransform {
  transform<T>(record: Record<string, T> | null | undefined, keys?: false): T[];
  transform(record: Record<string, unknown> | null | undefined, keys: true): string[];
  transform(record: Record<string, unknown> | null | undefined, keys = false): unknown[] {
    return keys ? Object.keys(record ?? {}) : Object.values(record ?? {});
  }
}
