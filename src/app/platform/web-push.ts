import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import type { FirebaseOptions } from 'firebase/app';

import { Network } from './network';
import { atNextTap } from './next-tap';

export interface WebPushMessage {
  notification?: { title?: string; body?: string };
  data?: { path?: string; web_sound?: string };
}

export interface WebPushSettings {
  project: FirebaseOptions;
  /** Where messages come from without the hosted service, as in the stand-in city; none with it. */
  stream?: string;
  /** This browser's push token from an earlier visit. */
  token?: string | null;
}

export interface WebPushDoor {
  /** Empty where the browser gives none; rejects where the person has refused. */
  token: Promise<string>;
  messages: Observable<WebPushMessage>;
}

/** Push messages of the browser. The native shell has `Push`. */
@Injectable({ providedIn: 'root' })
export class WebPush {
  private readonly network = inject(Network);

  /** Rejects in a browser without push messages. */
  async open({ project, stream, token }: WebPushSettings): Promise<WebPushDoor> {
    if (stream) return openStream(stream, token || randomToken(), () => this.network.doubt());
    const [{ getApps, initializeApp }, messaging] = await Promise.all([
      import('firebase/app'),
      import('firebase/messaging'),
    ]);
    if (!(await messaging.isSupported())) throw new Error('This browser has no push messages.');
    const door = messaging.getMessaging(getApps()[0] ?? initializeApp(project));
    return {
      token: permission().then(() => messaging.getToken(door)),
      messages: new Observable((subscriber) => messaging.onMessage(door, (message) => subscriber.next(message))),
    };
  }
}

/** Asked during a tap: Safari refuses questions that come by themselves. */
async function permission(): Promise<void> {
  if (Notification.permission !== 'default') return;
  await new Promise((resolve) => atNextTap(() => resolve(Notification.requestPermission())));
}

/** Browsers have `randomUUID` only over https and at localhost. */
const randomToken = () => crypto.getRandomValues(new Uint32Array(4)).join('-');

function openStream(address: string, token: string, lost: () => void): WebPushDoor {
  return {
    token: Promise.resolve(token),
    messages: new Observable((subscriber) => {
      let socket: WebSocket | undefined;
      let again: ReturnType<typeof setTimeout> | undefined;
      const connect = () => {
        socket = new WebSocket(`${address}?token=${encodeURIComponent(token)}`);
        socket.onmessage = ({ data }: MessageEvent<string>) => subscriber.next(JSON.parse(data) as WebPushMessage);
        socket.onclose = () => {
          lost();
          again = setTimeout(connect, 3000);
        };
      };
      connect();
      return () => {
        clearTimeout(again);
        if (socket) socket.onclose = null;
        socket?.close();
      };
    }),
  };
}
