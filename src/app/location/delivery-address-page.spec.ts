import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, Router, convertToParamMap } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { provideIonicAngular } from '@ionic/angular/provide';
import { Subject } from 'rxjs';

import { LocationEventService } from '@/core/events/location-event-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { provideTexts } from '@/core/language/text-loader';
import { HomeService } from '@/core/market/home-service';
import { UserService } from '@/core/user/user-service';

import { provideShell } from '../../testing/fake-shell';
import { DeliveryAddressPage } from './delivery-address-page';
import { GooglePlaceService, PlaceAddress } from './google-place-service';

const latest = [
  { id: 2, lat: 2, lng: 2, address: 'with detail', address_detail: 'Floor 2' },
  { id: 1, lat: 1, lng: 1, address: 'bare' },
];

describe('the search for an address', () => {
  const getPlaceAddresses = vi.fn();
  const toast = { warningMiddleToast: vi.fn() };
  const events = { publishAddressSelected: vi.fn(), publishAddressLalamoveSelected: vi.fn(() => true) };
  const navigate = vi.fn();
  const pop = vi.fn(async () => true);
  let answers: Subject<PlaceAddress[]>[];

  async function open(type = 'delivery') {
    vi.clearAllMocks();
    answers = [];
    getPlaceAddresses.mockImplementation(() => {
      const answer = new Subject<PlaceAddress[]>();
      answers.push(answer);
      return answer;
    });
    TestBed.configureTestingModule({
      providers: [
        provideIonicAngular(),
        provideTexts(),
        provideShell('browser'),
        {
          provide: ActivatedRoute,
          useValue: { snapshot: { paramMap: convertToParamMap({ type, from: 'my-address' }) } },
        },
        {
          provide: Router,
          useValue: { navigate, url: '/', currentNavigation: () => null, lastSuccessfulNavigation: () => null },
        },
        { provide: NavController, useValue: { pop } },
        { provide: GooglePlaceService, useValue: { getPlaceAddresses } },
        { provide: LocationEventService, useValue: events },
        { provide: HomeService, useValue: { serviceAreas: () => [] } },
        { provide: ToastService, useValue: toast },
        { provide: LoadingService, useValue: { presentCleanLoading: async () => ({ dismiss: vi.fn() }) } },
        {
          provide: UserService,
          useValue: {
            getLatestAddresses: async () => latest,
            getOrderShip: async () => ({ lat: 16, lng: 108 }),
            getLocale: async () => 'ja',
          },
        },
      ],
    });
    const fixture = TestBed.createComponent(DeliveryAddressPage);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    const bar = page.querySelector('ion-searchbar')!;
    const enter = async (text: string, key: KeyboardEventInit = {}) => {
      bar.dispatchEvent(new CustomEvent('ionInput', { detail: { value: text } }));
      bar.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', ...key }));
      await fixture.whenStable();
    };
    const tap = async (text: string) => {
      [...page.querySelectorAll('button')].find((button) => button.textContent.includes(text))!.click();
      await fixture.whenStable();
    };
    return { fixture, page, enter, tap };
  }

  it('asks once for a text, again after a failure, and never while a syllable is being composed', async () => {
    const { page, enter, fixture } = await open();
    await enter('한ㅅ', { keyCode: 229 });
    await enter('');
    expect(getPlaceAddresses).not.toHaveBeenCalled();

    await enter('한시장');
    await enter('한시장');
    expect(getPlaceAddresses).toHaveBeenCalledExactlyOnceWith({ search_text: '한시장', lat: '16', lng: '108' });
    answers[0].error('down');
    await enter('한시장');
    expect(toast.warningMiddleToast).toHaveBeenCalledOnce();
    expect(getPlaceAddresses).toHaveBeenCalledTimes(2);

    // A slow answer to an earlier text doesn't replace that to the last one.
    await enter('용다리');
    answers[2].next([{ id: 3, description: 'Dragon Bridge', main_text: '', lat: 1, lng: 1 }]);
    answers[1].next([]);
    await fixture.whenStable();
    expect(page.querySelector('.found')?.textContent).toContain('용다리');
    expect(page.textContent).toContain('Dragon Bridge');
  });

  it('takes a recent address with its detail at once, and any other over the map', async () => {
    const { tap } = await open('location');
    await tap('with detail');
    expect(events.publishAddressSelected).toHaveBeenCalledExactlyOnceWith(latest[0], true);
    expect(pop).toHaveBeenCalledOnce();
    await tap('bare');
    expect(navigate.mock.calls).toMatchObject([
      [['/delivery-location/location'], { queryParams: { selectedLat: 1, iconFileName: 'here-en.png' } }],
    ]);
  });

  it('gives a courier its new destination and stores nothing', async () => {
    const { tap } = await open('lalamove');
    await tap('with detail');
    expect(events.publishAddressLalamoveSelected).toHaveBeenCalledExactlyOnceWith(latest[0]);
    expect(events.publishAddressSelected).not.toHaveBeenCalled();
  });
});
