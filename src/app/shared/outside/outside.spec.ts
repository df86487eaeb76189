import { TestBed } from '@angular/core/testing';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { DeviceClipboard } from '@/platform/clipboard';

import { CopyService } from './copy-service';
import { rideLink } from './ride-link';

it('keeps an address whole on its way to Grab', () => {
  const link = rideLink('BOOKING', { lat: 16.05, lng: 108.2, address: '12 Ngô & Sons #3 + bar' }, { lat: 0, lng: 0 });
  const deepLink = new URL(new URL(link).searchParams.get('af_dp')!);
  expect(Object.fromEntries(deepLink.searchParams)).toMatchObject({
    dropOffAddress: '12 Ngô & Sons #3 + bar',
    dropOffLatitude: '16.05',
    pickUpAddress: '',
    pickUpLatitude: '0',
    screenType: 'BOOKING',
  });
});

describe('copying', () => {
  const write = vi.fn<(text: string) => Promise<void>>();
  const warningBottomToast = vi.fn();
  let service: CopyService;

  beforeEach(() => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        { provide: DeviceClipboard, useValue: { write } },
        { provide: ToastService, useValue: { warningBottomToast } },
        { provide: SoundService, useValue: { playSelection: vi.fn() } },
      ],
    });
    service = TestBed.inject(CopyService);
  });

  it('takes the digits of an account', async () => {
    write.mockResolvedValue();
    await service.copyAccount('12-3 (VCB)');
    expect(write).toHaveBeenCalledWith('123');
    expect(warningBottomToast).toHaveBeenCalledWith('계좌번호가 복사되었습니다');
  });

  it('claims no success when the clipboard refuses', async () => {
    write.mockRejectedValue(new Error('denied'));
    await service.copyText('hello');
    expect(warningBottomToast).not.toHaveBeenCalledWith('메세지가 복사되었습니다');
  });

  it('does nothing without an account', async () => {
    await service.copyAccount(null);
    expect(write).not.toHaveBeenCalled();
  });
});
