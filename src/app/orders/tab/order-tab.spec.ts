import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { ChatStorage } from '@/core/storage/chat-storage';
import { OrderService } from '@/core/transactions/order-service';
import { ChatRealtimeService } from '@/realtime/chat-realtime-service';
import { ChatSyncService } from '@/realtime/chat-sync-service';
import { OrderSyncService } from '@/realtime/order-sync-service';
import { BarcodeService } from '@/shared/outside/barcode-service';

import { provideShell } from '../../../testing/fake-shell';
import { OrderLinks } from '../order-links';
import { BusinessMenu } from './business-menu';
import { StaleRooms } from './stale-rooms';

it.each<[string, stuck: string[], isComplete: boolean, isDone: boolean, string[]]>([
  ['all of them', [], true, true, ['open']],
  ['but one, which stays', ['b'], true, false, ['b', 'open']],
  ['none while orders are still to come', [], false, false, ['a', 'b', 'c', 'open']],
])('leaves the rooms of what is over: %s', async (_, stuck, isComplete, isDone, rest) => {
  const chatActivities = signal(['a', 'b', 'c', 'open'].map((id) => ({ id })));
  const leave = async ({ id }: { id: string }) => {
    if (stuck.includes(id)) throw new Error();
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: ChatSyncService, useValue: { chatActivities } },
      {
        provide: OrderSyncService,
        useValue: { isComplete: () => isComplete, findChatActivity: (id: string) => (id === 'open' ? -4 : -5) },
      },
      {
        provide: ChatRealtimeService,
        useValue: { outChatMeAll: (rooms: { id: string }[]) => Promise.allSettled(rooms.map(leave)) },
      },
      { provide: ChatStorage, useValue: { clear: () => undefined, setChatActivitiesCache: () => undefined } },
    ],
  });
  expect(await TestBed.inject(StaleRooms).clear()).toBe(isDone);
  expect(chatActivities().map(({ id }) => id)).toEqual(rest);
});

it.each([
  ['48210', ['asked 48210', 'room 48210']],
  ['48999', ['asked 48999', '주문정보가 없습니다']],
  ['48210/simple?x=', ['주문정보가 없습니다']],
  ['../users/1', ['주문정보가 없습니다']],
])('opens the order on a scanned receipt: %s', async (text, heard) => {
  const said: string[] = [];
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideTranslateService(),
      provideShell('android'),
      { provide: BarcodeService, useValue: { scanBarcode: () => Promise.resolve({ text, cancelled: false }) } },
      { provide: ToastService, useValue: { warningTopToast: (key: string) => said.push(key) } },
      { provide: OrderLinks, useValue: { room: ({ id }: { id: number }) => said.push(`room ${id}`) } },
      {
        provide: OrderService,
        useValue: {
          getByIdSimple: (id: string) => (said.push(`asked ${id}`), of(id === '48210' ? { id: 48210 } : {})),
        },
      },
    ],
  });
  await TestBed.createComponent(BusinessMenu).componentInstance.scanBarcode();
  expect(said).toEqual(heard);
});
