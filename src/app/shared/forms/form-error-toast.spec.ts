import { TestBed } from '@angular/core/testing';
import { FormArray, FormControl, FormGroup, Validators } from '@angular/forms';
import { TranslateService } from '@ngx-translate/core';

import { ToastService } from '@/core/feedback/toast-service';

import { Form } from './form';
import { FormErrorToast } from './form-error-toast';

describe('FormErrorToast', () => {
  const warningMiddleToast = vi.fn();
  const english: Record<string, string> = { 이름: 'Name', 가격: 'Price', '필수 입력 필드입니다': 'Required' };
  let errors: FormErrorToast;

  beforeEach(() => {
    warningMiddleToast.mockClear();
    TestBed.configureTestingModule({
      providers: [
        { provide: ToastService, useValue: { warningMiddleToast } },
        { provide: TranslateService, useValue: { instant: (key: string) => english[key] ?? key } },
      ],
    });
    errors = TestBed.inject(FormErrorToast);
  });

  const told = (form: FormGroup) => {
    errors.toastFirstError(form);
    return warningMiddleToast.mock.calls.map(([text]) => text);
  };

  it('names every field and rule in the order of the form', () => {
    const form = new Form().couponNewForm();
    form.patchValue({ type: 'shop', currency: 'VND' });
    expect(told(form)).toEqual(['Name:Required', 'Price:Required']);
  });

  it('tells once what several recipients lack', () => {
    const recipient = () => new FormGroup({ name: new FormControl('', Validators.required) });
    expect(told(new FormGroup({ recipients: new FormArray([recipient(), recipient()]) }))).toEqual(['Name:Required']);
  });

  it('shows a rule that it has no words for', () => {
    const odd = new FormControl('', () => ({ odd: true }));
    expect(told(new FormGroup({ price: odd, other: odd }))).toEqual([
      'unknown error 가격 [odd]',
      'unknown error other [odd]',
    ]);
  });
});
