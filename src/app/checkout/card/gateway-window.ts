import { BrowserHandle } from '@/platform/browser-window';

/** The address to which the gateway returns, after a payment or a card registration. */
export const isReturn = (url: string) => /payments\/one-pay\/result.*vpc_TxnResponseCode/.test(url);

/** Still at the gateway: if the window is closed here, most likely nothing was paid. */
export const isWithGateway = (url: string) => !isReturn(url) && /paygate\/(vpcpay\.op|.*id=)/.test(url);

/** Resolves to the last address, once the gateway returns or the window is closed. */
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
