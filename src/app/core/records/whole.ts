/** How the names of amounts, counts, measures and states end. The courier wants its own position back as it came. */
const numbers =
  /^(?!send_)(.*_)?(amount|count|discount|distance|duration|fee|lat|limit|lng|mileage|minute|percent|point|price|qty|radius|rate|rating|score|sec|size|sort|status|stock|sum|surcharge|timestamp|total)$/;

/** And those of lists, which may come as null when they are empty. */
const lists =
  /(^|_)(ancestors|areas|banners|categories|children|comments|coupons|descendants|files|groups|invoices|items|names|notices|options|payments|products|promotions|requests|roles|sets|shops|stops|tokens|translations|videos|views|weeks|words|workers)$/;

/** And those of what is so or isn't. Some sound like an amount: "is_point". */
const flags =
  /^((toggle_|user_)?(is|has|have|can|on|only|closed|disabled)_(?!.*_(count|total)$).*|byDefault|checked|disabled|discount_except|downloaded|email_valid|holiday|no_partner|no_sale|saved_point|selected(_up|_down)?|service_able|success)$/;

const decimal = /^-?\d+(\.\d+)?$/;

/**
 * Puts an answer right where it enters, so that everybody else can rely on its types: some backends write amounts as
 * decimal text, and yes and no as 1 and 0. Ids, telephones and codes stay as they came.
 */
export function whole<T>(answer: T): T {
  if (Array.isArray(answer)) for (const entry of answer) whole(entry);
  else if (answer && typeof answer === 'object') {
    const record = answer as Record<string, unknown>;
    for (const name in record) {
      const value = record[name];
      if (value === null) {
        if (lists.test(name)) record[name] = [];
        // It is gone, and what was ordered there stays.
        else if (name === 'shop' && record['shop_id']) record[name] = {};
      } else if (typeof value === 'object') whole(value);
      else if ([0, 1, '0', '1'].includes(value as number) && flags.test(name)) record[name] = Number(value) === 1;
      else if (typeof value === 'string' && decimal.test(value) && numbers.test(name)) record[name] = Number(value);
    }
    // A page of none is told from an answer that lacks its rows.
    if (record['total'] === 0) record['data'] ??= [];
  }
  return answer;
}
