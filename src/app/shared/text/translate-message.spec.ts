import { TestBed } from '@angular/core/testing';

import { optionsOf } from '../../../../sandbox/api/code-groups';
import { provideTextsIn } from '../../../testing/texts';
import { TranslateChatMessagePipe, TranslateMessagePipe } from './translate-message';

describe('fixed sentences in messages', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [provideTextsIn('en'), TranslateChatMessagePipe, TranslateMessagePipe],
    }),
  );

  it.each([
    ['Minh님이 배달을 시작 하였습니다', 'Minh is on the way'],
    ['이번 주문 취소해 주세요', '이번 주문 취소해 주세요'],
    // The longer phrase comes first and is translated whole; the shorter one takes the next.
    ['환불완료 / 취소 / 취소', 'Refunded / Cancel / 취소'],
    ['기존 배달비를 새로운 배달비로 변경하겠습니다', 'The delivery fee changes as follows'],
    ['Price $& 취소', 'Price $& Cancel'],
    [undefined, ''],
  ])('reads "%s" as "%s"', (message, text) => {
    expect(TestBed.inject(TranslateChatMessagePipe).transform(message)).toBe(text);
  });

  it.each([
    ['온라인 결제, 온라인 결제, 온라인 결제', 'Pay online, Pay online, 온라인 결제'],
    ['배달비 할인 1,000 / 배달비 5,000', 'Delivery discount 1,000 / Delivery fee 5,000'],
    ['10분 후 도착 예정입니다', '10 min. until arrival'],
  ])('reads the notice "%s" as "%s"', (message, text) => {
    expect(TestBed.inject(TranslateMessagePipe).transform(message)).toBe(text);
  });

  it('tells why an order was cancelled in the language of its reader', () => {
    const reasons = ['shop', 'user'].flatMap((who) => optionsOf(`${who}-order-cancel-message`));
    const pipes = [TestBed.inject(TranslateChatMessagePipe), TestBed.inject(TranslateMessagePipe)];
    const said = reasons.flatMap(({ label }) => pipes.map((pipe) => pipe.transform(label)));
    expect(said.join()).not.toMatch(/[가-힣]/);
  });
});
