import { TestBed } from '@angular/core/testing';
import { firstValueFrom, throwError } from 'rxjs';

import { DeviceClipboard } from './clipboard';
import { Shell } from './shell';

it('gives a text that is still being loaded to the browser during the tap', async () => {
  const given: Record<string, Promise<Blob>>[] = [];
  vi.stubGlobal('ClipboardItem', function (item: Record<string, Promise<Blob>>) {
    given.push(item);
  });
  vi.stubGlobal('navigator', { clipboard: { write: () => Promise.resolve() } });
  TestBed.configureTestingModule({ providers: [{ provide: Shell, useValue: { isNative: false } }] });

  let arrive = (_text: string) => {};
  const copied = TestBed.inject(DeviceClipboard).write(new Promise((resolve) => (arrive = resolve)));
  expect(given).toHaveLength(1);
  arrive('#48201');
  await copied;
  expect(await given[0]['text/plain']).toMatchObject({ size: 6, type: 'text/plain' });

  // Safari takes a reason that is a text for the text.
  await TestBed.inject(DeviceClipboard).write(firstValueFrom(throwError(() => 'offline')));
  await expect(given[1]['text/plain']).rejects.toBeInstanceOf(Error);
  vi.unstubAllGlobals();
});

it.each([
  ['the browser refuses to copy', false],
  ['the shell is still loading its part', true],
])('leaves it to the caller that a text never arrives, also while %s', async (_, isNative) => {
  const uncaught = vi.fn();
  process.on('unhandledRejection', uncaught);
  vi.stubGlobal('ClipboardItem', function () {});
  vi.stubGlobal('navigator', { clipboard: { write: () => Promise.reject(new Error('refused')) } });
  TestBed.configureTestingModule({ providers: [{ provide: Shell, useValue: { isNative } }] });

  const copied = TestBed.inject(DeviceClipboard).write(Promise.reject(new Error('offline')));
  await expect(copied).rejects.toThrow(isNative ? 'offline' : 'refused');
  await new Promise((resolve) => setTimeout(resolve));
  expect(uncaught).not.toHaveBeenCalled();
  process.off('unhandledRejection', uncaught);
  vi.unstubAllGlobals();
});
