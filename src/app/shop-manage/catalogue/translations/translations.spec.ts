import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';

import { ToastService } from '@/core/feedback/toast-service';
import { TranslationRow } from '@/core/records/common';
import { Auth } from '@/core/user/auth';

import { Translations } from './translations';

const empty = { vi: '', en: '', ja: '', zh: '', th: '' };
const texts = { en: 'Soup', vi: 'Canh', ja: 'スープ', zh: '汤', th: 'ซุป' };

@Component({
  imports: [Translations],
  template: `<app-product-translation [record]="{ name: '국', tags: '' }" [rows]="rows" />`,
})
class ProductHost {
  rows: TranslationRow[] = [
    { column: 'name', vi: '', en: 'Old', ja: '', zh: '' },
    { column: 'tags', ...empty },
  ];
}

@Component({
  selector: 'app-shop-host',
  imports: [Translations],
  template: `<app-shop-translation [record]="{ name: '가게' }" [rows]="rows" />`,
})
class ShopHost {
  rows: TranslationRow[] = [
    { column: 'name', ...empty },
    { column: 'tags', ...empty },
  ];
}

let fixture: ComponentFixture<{ rows: TranslationRow[] }>;
let page: HTMLElement;
const dangerTopToast = vi.fn();

async function show(host: Type<{ rows: TranslationRow[] }>, isManager = false) {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideIonicAngular(),
      provideTranslateService(),
      { provide: ToastService, useValue: { dangerTopToast } },
      { provide: Auth, useValue: { isManager: () => Promise.resolve(isManager) } },
    ],
  });
  fixture = TestBed.createComponent(host);
  page = fixture.nativeElement as HTMLElement;
  await fixture.whenStable();
}

const fields = (card: number) => [...page.querySelectorAll('section')[card].querySelectorAll('input')];
const chips = () => [...page.querySelectorAll<HTMLButtonElement>('.chip')];

it('writes into the rows of the record', async () => {
  await show(ProductHost);
  const { rows } = fixture.componentInstance;
  const [english] = fields(0);
  english.value = 'New';
  english.dispatchEvent(new Event('input'));
  expect(rows[0].en).toBe('New');
});

it('fills the rows of the sent column by machine, missing languages too', async () => {
  await show(ProductHost);
  expect(fields(0)).toHaveLength(4);
  chips()[0].click();
  await fixture.whenStable();
  expect(chips().map(({ disabled }) => disabled)).toEqual([true, true]);

  const request = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('/translate-multi'));
  expect(request.request.body).toEqual({ sources: [{ column: 'name', text: '국' }] });
  request.flush({ name: texts, tags: texts });
  await vi.waitFor(() => expect(fields(0).map(({ value }) => value)).toEqual(Object.values(texts)));
  expect(fixture.componentInstance.rows[1]).toEqual({ column: 'tags', ...empty });
  expect(chips()[0].disabled).toBe(false);
});

it('keeps what was typed when the machine fails, and can be asked again', async () => {
  await show(ProductHost);
  chips()[0].click();
  await fixture.whenStable();
  TestBed.inject(HttpTestingController)
    .expectOne(({ url }) => url.endsWith('/translate-multi'))
    .flush(null, { status: 500, statusText: 'Server Error' });
  await vi.waitFor(() => expect(chips()[0].disabled).toBe(false));
  expect(fixture.componentInstance.rows[0].en).toBe('Old');
});

it('sends nothing for a column without a Korean text', async () => {
  await show(ProductHost);
  chips()[1].click();
  expect(dangerTopToast).toHaveBeenCalledWith('번역할 텍스트가 없습니다');
  TestBed.inject(HttpTestingController).expectNone(() => true);
});

it.each([false, true])("lets a shop's name be translated by managers (%s) only", async (isManager) => {
  await show(ShopHost, isManager);
  expect(fields(0).every(({ disabled }) => disabled === !isManager)).toBe(true);
  expect(fields(1).some(({ disabled }) => disabled)).toBe(false);
  expect(chips()).toEqual([]);
});
