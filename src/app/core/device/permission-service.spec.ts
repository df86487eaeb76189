import { TestBed } from '@angular/core/testing';

import { Diagnostic, DiagnosticPlugin } from '@/platform/diagnostic';

import { PermissionService } from './permission-service';

function service(plugin?: Partial<DiagnosticPlugin>): PermissionService {
  TestBed.configureTestingModule({
    providers: [{ provide: Diagnostic, useValue: { plugin: () => Promise.resolve(plugin) } }],
  });
  return TestBed.inject(PermissionService);
}

const failing = () => Promise.reject(new Error('no answer'));

describe('permissions', () => {
  beforeEach(() => vi.spyOn(console, 'warn').mockReturnValue());
  afterEach(() => vi.useRealTimers());

  it.each([
    ['no plugin', undefined],
    [
      'a failing plugin',
      {
        isRemoteNotificationsEnabled: failing,
        getLocationMode: failing,
        isLocationAvailable: failing,
        getLocationAccuracyAuthorization: failing,
        switchToSettings: failing,
      },
    ],
  ])('have safe answers with %s', async (_name, plugin) => {
    const permissions = service(plugin);
    expect(await permissions.isRemoteNotificationsEnabled()).toBe(false);
    expect(await permissions.isLocationAvailable()).toBe(false);
    expect(await permissions.getLocationMode()).toBe('unknown');
    expect(await permissions.getLocationAccuracyAuthorization()).toBe(false);
    await expect(permissions.switchToSettings()).resolves.toBeUndefined();
  });

  it('know no accuracy but "full" and "reduced"', async () => {
    const permissions = service({ getLocationAccuracyAuthorization: () => Promise.resolve({ value: 'fine' }) });
    expect(await permissions.getLocationAccuracyAuthorization()).toBe(false);
  });

  it('tell a missing plugin from one that fails', async () => {
    const without = service();
    expect(await without.requestLocationAuthorization()).toBe('NOT_AVAILABLE');
    expect(await without.getLocationAuthorizationStatus()).toBe('NOT_AVAILABLE');
    TestBed.resetTestingModule();
    const permissions = service({ requestLocationAuthorization: failing, getLocationAuthorizationStatus: failing });
    await expect(permissions.requestLocationAuthorization()).rejects.toThrow('no answer');
    await expect(permissions.getLocationAuthorizationStatus()).rejects.toThrow('no answer');
  });

  it('wait ten seconds for the answer to a question', async () => {
    vi.useFakeTimers();
    let answer = (_status: { value: string }) => {};
    const permissions = service({ requestLocationAuthorization: () => new Promise((resolve) => (answer = resolve)) });
    const asked = permissions.requestLocationAuthorization();
    await vi.advanceTimersByTimeAsync(9999);
    const settled = vi.fn();
    void asked.then(settled);
    await vi.advanceTimersByTimeAsync(0);
    expect(settled).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    answer({ value: 'GRANTED' });
    expect(await asked).toBe('TIMEOUT');
  });

  it("don't wait for ever for a plugin that never answers", async () => {
    vi.useFakeTimers();
    const asked = service({ isLocationAvailable: () => new Promise(() => {}) }).isLocationAvailable();
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await asked).toBe(false);
  });

  it('tell what went wrong with bluetooth', async () => {
    const wrong = vi.fn();
    await service({ isBluetoothEnabled: failing }).isBluetoothEnabled(() => {}, wrong);
    expect(wrong).toHaveBeenCalledWith(new Error('no answer'));
  });
});
