import { ElementRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { switchMap, throwError } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { ProductService } from '@/core/market/product-service';
import { noAnswer } from '@/core/records/common';

import { LiveCity, openLiveCity, soon } from '../../../../testing/live-city';
import { optionControls, setControls } from './option-controls';
import { ProductField } from './product-build-form';
import { ProductEditor } from './product-editor';

let city: LiveCity;
const told: string[] = [];
const tell = async (text: string) => void told.push(text);
const navigateForward = vi.fn(() => Promise.resolve(true));

beforeAll(async () => {
  city = await openLiveCity('owner');
});
afterAll(() => city.close());

/** The editor of this dish, as its owner sees it. */
async function open(product_id: string | number, query = {}) {
  told.length = 0;
  await city.startPhone([
    ProductEditor,
    {
      provide: ActivatedRoute,
      useValue: {
        snapshot: {
          paramMap: convertToParamMap({ shop_id: '1', product_id: String(product_id), category_id: '100' }),
          queryParamMap: convertToParamMap(query),
        },
      },
    },
    { provide: ElementRef, useValue: new ElementRef(document.createElement('div')) },
    { provide: NavController, useValue: { navigateForward } },
    {
      provide: ToastService,
      useValue: { warningMiddleToast: tell, warningTopToast: tell, dangerTopToast: tell, successTopToast: tell },
    },
  ]);
  await city.signIn('owner');
  const editor = TestBed.inject(ProductEditor);
  await editor.open();
  return editor;
}

const stored = (id: number) => structuredClone(city.city.products.get(id)!);

const changes = {
  category_id: 101,
  name: '새 이름',
  price: '81000',
  tags: '국수',
  is_display: false,
  menu_id: 3,
  sku: '880123',
  is_stock: true,
  stock: '7',
  sort: '9',
  description: '<p>새 설명</p>',
  is_drink: true,
  is_side: true,
  discount_except: true,
  discount: '12.5',
  is_main: false,
  main_sort: '4',
  is_option_discount: false,
  discount_value: '60000',
  is_hidden: true,
  size_desc: '120g',
  make_company: '우리식품',
  unit: 'box',
};

it.each(Object.entries(changes) as [keyof typeof changes, unknown][])(
  'changes %s and nothing else',
  async (field, value) => {
    const id = 1000;
    const before = stored(id);
    const editor = await open(id);
    (editor.productForm()!.controls[field] as { setValue(value: unknown): void }).setValue(value);
    await editor.save();

    const after = stored(id);
    expect(after).toEqual({ ...before, [field]: typeof after[field] === 'number' ? Number(value) : value });
    expect(after[field]).not.toEqual(before[field]);
    expect(told).toEqual(['수정되었습니다']);
    city.city.products.change(city.city.products.get(id)!, before);
  },
);

it('sends what is edited inside the lists', async () => {
  const id = 1000;
  const editor = await open(id);
  const { files, option_sets, translations } = editor.productForm()!.getRawValue();
  const [set, gone] = option_sets!;
  files!.push({ uid: 'new', status: 'complete', url: '/uploads/new.png' });
  files![0].status = 'removed';
  setControls(set).name.setValue('크기');
  optionControls(set.options[1]).price.setValue('20000');
  set.options[0].translations![0].vi = 'Nhỏ';
  option_sets!.splice(option_sets!.indexOf(gone), 1);
  translations![0].th = 'ใหม่';
  await editor.save();

  const after = stored(id);
  expect(after.files).toEqual([expect.objectContaining({ url: '/uploads/new.png' })]);
  expect(after.option_sets).toHaveLength(1);
  expect(after.option_sets[0]).toMatchObject({
    id: set.id,
    name: '크기',
    options: [{ translations: [{ vi: 'Nhỏ' }] }, { price: 20_000 }],
  });
  expect(after.translations[0]).toMatchObject({ column: 'name', th: 'ใหม่' });
});

it.each<[string, Partial<Record<ProductField, unknown>>, string[]]>([
  ['no name', { name: '' }, ['메뉴 이름을 입력해 주세요']],
  ['no price', { name: '국', price: '' }, ['가격을 입력해 주세요']],
  [
    'a discount that is none',
    { name: '국', price: '100', discount_value: '100' },
    ['할인 가격은 가격보다 크거나 같을 수 없습니다'],
  ],
  ['a blank name', { name: '  ', price: '100' }, ['Name:Please enter without spaces']],
  [
    'several mistakes',
    { name: '국', price: '1,000', stock: '-1' },
    ['Price:Please check what you entered', 'Inventory quantity:Please check what you entered'],
  ],
  ['a rate above 100', { name: '국', price: '100', discount: '150' }, ['Discount rate:Please check what you entered']],
])('stores nothing with %s, and keeps what was typed', async (_, typed, texts) => {
  const count = city.city.products.of(1).length;
  const editor = await open('new');
  editor.productForm()!.patchValue(typed as object);
  await editor.save();
  expect(told).toEqual(texts);
  expect(city.city.products.of(1)).toHaveLength(count);
  expect(editor.productForm()!.value).toMatchObject(typed);
});

it('keeps what was typed when the line is cut', async () => {
  const editor = await open(1000);
  const form = editor.productForm()!;
  form.patchValue({ name: '새 국수' });
  TestBed.inject(ProductService).update = () => throwError(() => '');
  await editor.save();
  expect([editor.productForm(), form.value.name, editor.page.submitting()]).toEqual([form, '새 국수', false]);
  expect(told).toEqual([]);
});

it('leads to an option without a name', async () => {
  const editor = await open('new');
  const set = { options: [], type: 'single' as const };
  editor.productForm()!.patchValue({ name: '국', price: '100', stock: 'x', option_sets: [set] });
  await editor.save();
  expect(told).toEqual(['옵션 설정을 확인해주세요']);
  expect(editor.productSegmentId()).toBe('option');
  expect(setControls(set).name.touched).toBe(true);
});

it('takes a free dish, with the scanned number, and goes on with the stored one', async () => {
  const editor = await open('new', { sku: '8801234567893' });
  editor.productForm()!.patchValue({ name: '물', price: '0' });
  await editor.save();
  const added = city.city.products.of(1).at(-1)!;
  expect(added).toMatchObject({ name: '물', price: 0, sku: '8801234567893', category_id: 100 });
  expect(navigateForward).toHaveBeenCalledWith(`/shop-manage/shops/1/products/${added.id}`, expect.anything());
});

it('a pull brings the categories that a new dish lacked, and keeps its name', async () => {
  const editor = await open('new');
  await soon(() => expect(editor.shopProductCategories()).not.toEqual([]));
  editor.productForm()!.patchValue({ name: '국' });
  editor.shopProductCategories.set([]);
  await editor.refresh();
  await soon(() => expect(editor.shopProductCategories()).not.toEqual([]));
  expect(editor.productForm()!.value.name).toBe('국');
});

it('makes a dish once when the answer to it is lost, also where lists hold no sizes', async () => {
  const play = (scene: string) => fetch(`${city.origin}/sandbox/scene/${scene}`, { method: 'POST' });
  await play('bare');
  const editor = await open('new');
  editor.productForm()!.patchValue({ name: '작은 콜라', price: '15000', size_desc: '330ml' });
  const products = TestBed.inject(ProductService);
  const { add } = products;
  products.add = (dish) => add(dish).pipe(switchMap(() => throwError(() => noAnswer)));
  await editor.save();
  products.add = add;
  await editor.save();
  await play('fresh');
  expect(city.city.products.of(1).filter(({ name }) => name === '작은 콜라')).toHaveLength(1);
});

it('takes the first picture and option of a free dish that came without price, stock and lists', async () => {
  const play = (scene: string) => fetch(`${city.origin}/sandbox/scene/${scene}`, { method: 'POST' });
  const bare = { price: 0, is_stock: false, stock: 0, files: [], option_sets: [] };
  const { id } = city.city.products.change(city.city.products.get(1001)!, bare);
  await play('sparse');
  const editor = await open(id);
  const { files, option_sets, stock } = editor.productForm()!.getRawValue();
  expect(stock).toBe(0);
  files!.push({ uid: 'new', status: 'complete', url: '/uploads/new.png' });
  option_sets!.push({ name: '크기', type: 'single', options: [{ name: '큰 것' }] });
  await editor.save();
  await play('fresh');
  expect(stored(id)).toMatchObject({
    price: 0,
    files: [{}],
    option_sets: [{ options: [{ name: '큰 것', price: 0 }] }],
  });
});
