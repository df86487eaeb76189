import { endDoubleTaps } from './double-taps';

it('the second half of a double tap reaches nothing of what comes after it', () => {
  endDoubleTaps();
  document.body.innerHTML = `
    <ion-back-button></ion-back-button><button id="below"></button>
    <ion-alert><button></button></ion-alert><ion-modal>
      <ion-header></ion-header><app-product-modal><footer></footer></app-product-modal>
    </ion-modal>`;
  const below = document.querySelector<HTMLElement>('#below')!;
  const alert = document.querySelector('ion-alert')!;
  const heard = vi.fn();
  below.addEventListener('click', heard);
  const tap = (on: Element, timeStamp: number, clientX = 100) => {
    const click = new MouseEvent('click', { bubbles: true, cancelable: true, clientX, clientY: 300 });
    Object.defineProperty(click, 'timeStamp', { value: timeStamp });
    on.dispatchEvent(click);
  };

  tap(alert.querySelector('button')!, 1000);
  alert.remove();
  tap(below, 1150, 104);
  expect(heard).not.toHaveBeenCalled();
  tap(below, 1160, 300);
  tap(below, 1200, 300);
  expect(heard).toHaveBeenCalledTimes(2);

  tap(document.querySelector('ion-back-button')!, 2000);
  tap(below, 2080);
  // While it fades away, a modal lets taps through.
  tap(document.querySelector('ion-modal footer')!, 2500);
  tap(below, 2700);
  tap(document.querySelector('ion-modal ion-header')!, 3000);
  tap(below, 3300);
  expect(heard).toHaveBeenCalledTimes(2);
  dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab' }));
  tap(below, 3320);
  expect(heard).toHaveBeenCalledTimes(3);
});
