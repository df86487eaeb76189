import { flags, lists, numbers } from './field-names';

const decimal = /^-?\d+(\.\d+)?$/;

/**
 * Puts an answer right where it enters, so that everybody else can rely on its types: some backends write amounts as
 * decimal text, and yes and no as 1 and 0. Ids, telephones and codes stay as they came.
 */
export function normalize<T>(answer: T): T {
  if (Array.isArray(answer)) for (const entry of answer) normalize(entry);
  else if (answer && typeof answer === 'object') {
    const record = answer as Record<string, unknown>;
    for (const name in record) {
      const value = record[name];
      // The courier wants its own stop back as it came.
      if (name === 'sender_stop') continue;
      if (value === null) {
        if (lists.has(name)) record[name] = [];
        // An order outlives its shop, and one that is picked up has no address.
        else if (name === 'ship' || (name === 'shop' && record['shop_id'])) delete record[name];
      } else if (typeof value === 'object') normalize(value);
      else if ([0, 1, '0', '1'].includes(value as number) && flags.has(name)) record[name] = Number(value) === 1;
      else if (typeof value === 'string' && decimal.test(value) && numbers.has(name)) record[name] = Number(value);
    }
    // An empty page gets its `data`, or it would look like an answer without rows.
    if (record['total'] === 0) record['data'] ??= [];
  }
  return answer;
}
