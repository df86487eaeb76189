import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { OrderService } from '@/core/transactions/order-service';
import { BarcodeService } from '@/shared/outside/barcode-service';

import { provideShell } from '../../../testing/fake-shell';
import { OrderLinks } from '../order-links';
import { BusinessMenu } from './business-menu';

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
