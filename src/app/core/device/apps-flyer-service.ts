import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { AppLinks } from '@/platform/app-links';
import { Attribution } from '@/platform/attribution';

import { environment } from '../environment';
import { AppsFlyerEventService, InstallConversion } from '../events/apps-flyer-event-service';
import { LocationEventService } from '../events/location-event-service';
import { OrderShip } from '../records/user';
import { closeOverlays } from './back-closes-overlays';
import { LinkTarget, appLinkTarget, parseQueryParams, routeTarget, schemeTarget } from './link-target';

interface DeepLink {
  deep_link_value?: string;
  af_dp?: string;
  deep_link_sub1?: string;
  deep_link_sub2?: string;
  link?: string;
  host?: string;
}

/** Follows links into the app, and remembers which campaign brought the person. */
@Injectable({ providedIn: 'root' })
export class AppsFlyerService {
  private readonly appsFlyerEventService = inject(AppsFlyerEventService);
  private readonly attribution = inject(Attribution);
  private readonly links = inject(AppLinks);
  private readonly locationEventService = inject(LocationEventService);
  private readonly router = inject(Router);

  deepLinkSub1 = '';
  deepLinkSub2 = '';
  mediaSource = '';
  campaign = '';

  defaultDeeplinks(): void {
    this.links.schemeOpened.subscribe((link) => {
      void this.go(schemeTarget(link));
      if (!link.includes('al_applink_data') || link.includes('kakaolink')) this.links.forgetScheme();
    });
    this.links.webOpened.subscribe((link) => void this.go(appLinkTarget(link)));
  }

  async init(isFirstLaunch: boolean): Promise<void> {
    const plugin = await this.attribution.plugin();
    if (!plugin) {
      console.warn('no attribution here');
      return;
    }
    try {
      await plugin.addListener('deepLink', (link) => this.follow(link, isFirstLaunch));
      const answer = await plugin.start({
        devKey: environment.appsFlyerKey,
        appId: environment.appStoreId,
        isDebug: !environment.production,
        onInstallConversionDataListener: true,
        onDeepLinkListener: true,
        waitForATTUserAuthorization: 10,
      });
      const conversion = payload<InstallConversion>(answer);
      this.mediaSource = conversion.media_source ?? '';
      this.campaign = conversion.campaign ?? '';
      this.appsFlyerEventService.publishInitSdkSubject(conversion);
    } catch (error) {
      console.warn('attribution', error);
    }
  }

  getVerifiedOrderShip(text: string): Pick<OrderShip, 'lat' | 'lng' | 'short_address' | 'address'> | undefined {
    try {
      const { lat, lng, short_address, address } = JSON.parse(text) as Record<string, unknown>;
      const isWithin = (value: unknown, most: number): value is number =>
        typeof value === 'number' && Math.abs(value) <= most;
      if (!isWithin(lat, 90) || !isWithin(lng, 180)) return undefined;
      if (typeof short_address !== 'string' || !short_address.trim()) return undefined;
      return { lat, lng, short_address, address: typeof address === 'string' ? address : '' };
    } catch (error) {
      console.warn('address of a link', error);
      return undefined;
    }
  }

  navigateWithDeepLinkValue = (value: string) => this.go(routeTarget(value));
  parseQueryParams = parseQueryParams;

  navigateWithDeepLinkUrl(address: string): void {
    let url: URL;
    try {
      url = new URL(address);
    } catch {
      console.warn('not an address', address);
      return;
    }
    void this.go(routeTarget(url.pathname + url.search));
  }

  async logEvent(name: string, revenue = 0, currency = 'USD', extra: Record<string, unknown> = {}): Promise<void> {
    try {
      const values = { af_revenue: String(revenue), af_currency: currency, ...extra };
      await (await this.attribution.plugin())?.logEvent({ name, values });
    } catch (error) {
      console.warn('attribution event', error);
    }
  }

  private follow(opened: unknown, isFirstLaunch: boolean): void {
    try {
      const { deep_link_value, af_dp, deep_link_sub1, deep_link_sub2, link, host } = payload<DeepLink>(opened);
      this.deepLinkSub1 = deep_link_sub1 ?? '';
      this.deepLinkSub2 = deep_link_sub2 ?? '';
      const place = isFirstLaunch && deep_link_sub1 ? this.getVerifiedOrderShip(deep_link_sub1) : undefined;
      if (place) {
        this.locationEventService
          .publishAddressSelected(place)
          .catch((error: unknown) => console.warn('address of a link', error));
      }

      const ownHosts = ['open', 'kakaolink', new URL(environment.appUrl).hostname];
      if (deep_link_value) void this.navigateWithDeepLinkValue(deep_link_value);
      else if (af_dp) this.navigateWithDeepLinkUrl(af_dp);
      else if (link && host && ownHosts.includes(host)) this.navigateWithDeepLinkUrl(link);
    } catch (error) {
      console.warn('deep link', error);
    }
  }

  private async go(target: LinkTarget | undefined): Promise<void> {
    if (!target) return;
    await closeOverlays();
    await this.router.navigate([target.path], { queryParams: target.queryParams });
  }
}

/** The service hands over a record or its JSON; the fields are in `data` or at the top. */
function payload<T>(answer: unknown): T {
  const record = (typeof answer === 'string' ? JSON.parse(answer) : (answer ?? {})) as { data?: unknown };
  return (typeof record.data === 'string' ? JSON.parse(record.data) : (record.data ?? record)) as T;
}
