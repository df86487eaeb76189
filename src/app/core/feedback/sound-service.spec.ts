import { TestBed } from '@angular/core/testing';

import { NativeAudio } from '@/platform/audio';
import { Haptics } from '@/platform/haptics';
import { Shell } from '@/platform/shell';

import { SettingStorage } from '../storage/setting-storage';
import { SoundService } from './sound-service';
import { ToastService } from './toast-service';

describe('sounds', () => {
  let done: string[];

  function service({
    native = true,
    ios = false,
    appOff = false,
    foreOff = false,
    haptic = false,
    acoustic = false,
    ringer = 'NORMAL',
  }) {
    done = [];
    const note = (what: string) => () => Promise.resolve(void done.push(what));
    const provide = (token: unknown, useValue: object) => ({ provide: token, useValue });
    TestBed.configureTestingModule({
      providers: [
        provide(Shell, { isNative: native, isIos: ios, isAndroid: !ios }),
        provide(SettingStorage, {
          getDisabledAppSound: () => Promise.resolve(appOff),
          getDisabledForeSound: () => Promise.resolve(foreOff),
        }),
        provide(ToastService, {
          stayingToast: (text: string) => (done.push(text), Promise.resolve({ dismiss: note('tapped') })),
        }),
        provide(NativeAudio, {
          preload: (id: string) => (id === 'pull' ? Promise.reject(new Error('no file')) : note(`load ${id}`)()),
          play: (id: string) => note(`play ${id}`)(),
          ringerMode: () => Promise.resolve(ringer),
        }),
        provide(Haptics, {
          settings: () => Promise.resolve({ haptic, acoustic }),
          perform: (type: number) => note(`haptic ${type}`)(),
          click: note('click'),
          impactLight: note('light'),
          notifyError: () => Promise.reject(new Error('no engine')),
        }),
      ],
    });
    return TestBed.inject(SoundService);
  }

  it.each([
    [{ haptic: true, acoustic: true }, ['haptic 3']],
    [{ acoustic: true }, ['click']],
    [{}, ['play selection_light']],
    [{ ringer: 'VIBRATE' }, []],
    [{ foreOff: true }, []],
    [{ appOff: true, haptic: true }, []],
    [{ ios: true }, ['light']],
    [{ native: false }, []],
  ])('answers a choice on a device with %j by %j', async (device, feedback) => {
    await service(device).playSelection();
    expect(done).toEqual(feedback);
  });

  it('keeps failures of the device to itself', async () => {
    await expect(service({ ios: true }).playError()).resolves.toBeUndefined();
  });

  it('loads the sounds that it can', async () => {
    expect(await service({}).init()).toBe(true);
    expect(done).toHaveLength(6);
  });

  it('says that the browser refuses a sound, once and until somebody taps', async () => {
    const refusal = new DOMException('no tap yet', 'NotAllowedError');
    vi.stubGlobal(
      'Audio',
      class {
        load = () => undefined;
        play = () => Promise.reject(refusal);
      },
    );
    vi.spyOn(console, 'info').mockImplementation(() => undefined);
    const sounds = service({ native: false });
    const tries = [sounds.tryWebSound(), sounds.tryWebSound()];
    await vi.waitFor(() => expect(done).toEqual(['지금은 알림음이 울리지 않습니다']));
    document.body.click();
    await Promise.all(tries);
    expect(done).toEqual(['지금은 알림음이 울리지 않습니다', 'tapped']);
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });

  it('plays in the browser after a tap, unless the sound was stopped', async () => {
    const play = vi.fn(() => Promise.reject(new Error('no tap yet')));
    const load = vi.fn();
    vi.stubGlobal(
      'Audio',
      class {
        muted = true;
        pause = vi.fn();
        play = play;
        load = load;
      },
    );
    vi.spyOn(console, 'info').mockImplementation(() => undefined);
    vi.useFakeTimers();
    const sounds = service({ native: false });
    await vi.advanceTimersByTimeAsync(0);
    document.body.click();
    document.body.click();
    expect(load).toHaveBeenCalledTimes(2);
    const first = sounds.playWebOrderSound();
    await vi.advanceTimersByTimeAsync(300);
    await first;
    const second = sounds.playWebNormalSound();
    await vi.advanceTimersByTimeAsync(100);
    sounds.stopSound();
    await vi.advanceTimersByTimeAsync(300);
    await second;
    expect(play).toHaveBeenCalledTimes(1);
    vi.useRealTimers();
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });
});
