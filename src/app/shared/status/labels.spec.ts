import { TestBed } from '@angular/core/testing';

import { provideTextsIn } from '../../../testing/texts';
import { CodeGroupLabelPipe, OrderStatusIconPipe, OrderStatusLabelPipe } from './labels';

it('finds the label of a code, as a number or as text', () => {
  TestBed.configureTestingModule({
    providers: [provideTextsIn('en'), CodeGroupLabelPipe, OrderStatusLabelPipe, OrderStatusIconPipe],
  });
  const label = TestBed.inject(CodeGroupLabelPipe);
  const options = [
    { value: '84', label: ' 배달완료 ', icon: 'bicycle' },
    { value: 2, label: ' ' },
  ];
  expect(label.transform(84, options)).toBe('Delivery completed');
  expect(label.transform('2', options)).toBe('2');
  expect(label.transform(84, options, 'phone')).toBe('+84');
  expect(label.transform(66, options, 'phone')).toBe('+');
  expect(TestBed.inject(OrderStatusLabelPipe).transform(3, undefined)).toBe('3');
  expect(TestBed.inject(OrderStatusIconPipe).transform(84, options)).toBe('bicycle');
});
