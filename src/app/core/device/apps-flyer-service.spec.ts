import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Subject } from 'rxjs';

import { AppLinks } from '@/platform/app-links';
import { Attribution } from '@/platform/attribution';

import { environment } from '../environment';
import { AppsFlyerEventService } from '../events/apps-flyer-event-service';
import { LocationEventService } from '../events/location-event-service';
import { pause } from '../pause';
import { AppsFlyerService } from './apps-flyer-service';

const place = { lat: 16.06, lng: 108.24, short_address: 'An Thuong 4', address: '12 An Thuong 4, Da Nang' };

describe('links into the app', () => {
  const schemeOpened = new Subject<string>();
  const webOpened = new Subject<{ url: string; path: string }>();
  const forgetScheme = vi.fn();
  const navigate = vi.fn(() => Promise.resolve(true));
  const publishAddressSelected = vi.fn(() => Promise.resolve());
  const start = vi.fn((): Promise<unknown> => Promise.resolve({}));
  let open: (link: unknown) => void;

  function service(): AppsFlyerService {
    TestBed.configureTestingModule({
      providers: [
        { provide: AppLinks, useValue: { schemeOpened, webOpened, forgetScheme } },
        { provide: Router, useValue: { navigate } },
        { provide: LocationEventService, useValue: { publishAddressSelected } },
        {
          provide: Attribution,
          useValue: {
            plugin: () =>
              Promise.resolve({ addListener: (_: string, handler: typeof open) => (open = handler), start }),
          },
        },
      ],
    });
    return TestBed.inject(AppsFlyerService);
  }

  beforeEach(() => {
    vi.clearAllMocks();
    vi.spyOn(console, 'warn').mockReturnValue();
  });

  it.each([
    ['a route', { deep_link_value: 'shops/3?tab=info' }, '/shops/3', { tab: 'info' }],
    ['a route before an address', { deep_link_value: '/shops/3', af_dp: 'https://a.example/b' }, '/shops/3', {}],
    ['an address', { af_dp: 'https://tovelo.example/notices/5?a=b' }, '/notices/5', { a: 'b' }],
    ['a link of the app', { link: 'https://tovelo.example/posts/5', host: 'open' }, '/posts/5', {}],
    ['a link of the web app', { link: `${environment.appUrl}/posts/5`, host: 'localhost' }, '/posts/5', {}],
    ['a record that comes as text', JSON.stringify({ data: { deep_link_value: '/shops/3' } }), '/shops/3', {}],
  ])('lead to a page by %s', async (_name, link, path, queryParams) => {
    await service().init(false);
    open(link);
    await pause(0);
    expect(navigate).toHaveBeenCalledExactlyOnceWith([path], { queryParams });
  });

  it.each([
    ['another site', { link: 'https://elsewhere.example/shops/3', host: 'elsewhere.example' }],
    ['no address', { af_dp: 'nowhere' }],
    ['a broken record', '{oops'],
    ['nothing', null],
  ])('lead nowhere with %s', async (_name, link) => {
    await service().init(false);
    expect(() => open(link)).not.toThrow();
    await pause(0);
    expect(navigate).not.toHaveBeenCalled();
  });

  it.each([
    ['at the first launch', true, place, place],
    ['at a later launch', false, place, undefined],
    ['with a latitude of 91', true, { ...place, lat: 91 }, undefined],
    ['with coordinates as text', true, { ...place, lng: '108' }, undefined],
    ['with a blank name', true, { ...place, short_address: ' ' }, undefined],
  ])('bring a valid delivery address at the first launch only: %s', async (_name, isFirst, sent, taken) => {
    await service().init(isFirst);
    open({ deep_link_sub1: JSON.stringify(sent), deep_link_value: '/shops/3' });
    await pause(0);
    expect(publishAddressSelected.mock.calls).toEqual(taken ? [[taken]] : []);
    expect(navigate).toHaveBeenCalledWith(['/shops/3'], { queryParams: {} });
  });

  it('tell which campaign brought the person', async () => {
    const told = vi.fn();
    const conversion = { media_source: 'flyer', campaign: 'beach', is_first_launch: true };
    start.mockResolvedValueOnce({ data: conversion });
    const attribution = service();
    TestBed.inject(AppsFlyerEventService).getInitSdkObservable().subscribe(told);
    await attribution.init(true);
    expect(attribution).toMatchObject({ mediaSource: 'flyer', campaign: 'beach' });
    expect(told).toHaveBeenCalledWith(conversion);
  });

  it("with the app's own scheme are forgotten once they are handled", async () => {
    service().defaultDeeplinks();
    schemeOpened.next('tovelo://kakaolink?location=/');
    await pause(0);
    expect(navigate).not.toHaveBeenCalled();
    expect(forgetScheme).toHaveBeenCalledOnce();
    webOpened.next({ url: 'https://tovelo.example/shops/12', path: '/shops/12' });
    await pause(0);
    expect(navigate).toHaveBeenCalledWith(['/shops/12'], { queryParams: {} });
  });
});
