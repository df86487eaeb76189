import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';

import { StreamingPlayer } from '@/platform/streaming-player';

import { Video } from './video';

const full = vi.fn(() => Promise.resolve());
const play = vi.fn(() => Promise.resolve());
const pause = vi.fn();

async function film(inputs: Record<string, unknown>) {
  vi.clearAllMocks();
  let report = (_share: number) => {};
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(seen: (entries: { intersectionRatio: number }[]) => void) {
        report = (intersectionRatio) => seen([{ intersectionRatio }]);
      }
      observe() {}
      disconnect() {}
    },
  );
  Object.assign(HTMLMediaElement.prototype, { play, pause });
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: StreamingPlayer, useValue: { play: full } }],
  });
  const fixture = TestBed.createComponent(Video);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  return { page: fixture.nativeElement as HTMLElement, report, fixture };
}

it('plays while most of it is in view', async () => {
  const { report } = await film({ isAutoPlay: true });
  report(0.7);
  expect(play).toHaveBeenCalledOnce();
  report(0.5);
  expect(pause).toHaveBeenCalledOnce();
});

it('plays by itself only with `isAutoPlay`', async () => {
  const { report } = await film({});
  report(0.7);
  report(0.5);
  expect(play).not.toHaveBeenCalled();
  expect(pause).not.toHaveBeenCalled();
});

it('a tap on the sound leaves the film where it is, one beside it fills the screen', async () => {
  const { page, fixture } = await film({ controls: ['mute'], fullUrl: 'full.m3u8' });
  page.querySelector<HTMLElement>('.sound')!.click();
  await fixture.whenStable();
  expect(page.querySelector('video')!.muted).toBe(false);
  expect(full).not.toHaveBeenCalled();
  page.querySelector<HTMLElement>('.whole')!.click();
  expect(full).toHaveBeenCalledExactlyOnceWith('full.m3u8');
});
