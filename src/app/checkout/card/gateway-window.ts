import { BrowserHandle } from '@/platform/browser-window';

/** The gateway sends people back to an address like this, also those who have only registered a card. */
export const isReturn = (url: string) => /payments\/one-pay\/result.*vpc_TxnResponseCode/.test(url);

/** Closed here, nothing was paid. */
export const isWithGateway = (url: string) => !isReturn(url) && /paygate\/(vpcpay\.op|.*id=)/.test(url);

/** Ends with the return or when the window is closed, and answers the last address. */
export function followGateway(page: BrowserHandle): Promise<string> {
  return new Promise((resolve) => {
    let last = '';
    page.loadStart.subscribe(({ url }) => {
      last = url;
      if (!isReturn(url)) return;
      void page.close();
      resolve(url);
    });
    page.exit.subscribe(() => resolve(last));
  });
}
