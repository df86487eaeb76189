import { Browser } from '@capacitor/browser';

/** In the native shell a browser over the app, elsewhere a new window. */
export async function openOutside(url: string): Promise<void> {
  await Browser.open({ url });
}
