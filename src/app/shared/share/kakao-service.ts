import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@/core/environment';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { api } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { Product } from '@/core/records/product';
import { Shop } from '@/core/records/shop';
import type { LoginResponse } from '@/core/user/auth';
import { Kakao } from '@/platform/kakao';

import {
  KakaoFeedTemplate,
  KakaoListTemplate,
  listOf,
  productFeed,
  productRows,
  salesTimeText,
  shopFeed,
  shopProductRows,
  shopRows,
} from './kakao-templates';
import { stripHtmlTags } from './strip-html-tags';

export type { KakaoFeedTemplate, KakaoListTemplate } from './kakao-templates';

/** Who somebody is to the provider through which they sign in. */
export interface ProviderAuth {
  id: Id;
  nickname?: string;
  profile_image?: string;
  email?: string;
  email_valid?: boolean;
  access_token?: string;
  refresh_token?: string;
  [field: string]: unknown;
}

@Injectable({ providedIn: 'root' })
export class KakaoService {
  private readonly http = inject(HttpClient);
  private readonly kakao = inject(Kakao);
  private readonly mycurrency = inject(MycurrencyPipe);

  /** Once the script of the browser's library has loaded; the device needs none. */
  init(): void {
    try {
      this.kakao.library()?.init(environment.kakaoKey);
    } catch (error) {
      console.warn('Kakao', error);
    }
  }

  async login(): Promise<ProviderAuth> {
    const plugin = await this.kakao.plugin();
    if (plugin) {
      return plugin.login().catch((error: unknown) => {
        console.warn('Kakao', error);
        throw error;
      });
    }
    const library = this.kakao.library();
    if (!library) throw new Error('Kakao is not set up here.');
    const tokens = await new Promise<{ access_token: string; refresh_token: string }>((success, fail) =>
      library.Auth.login({ success, fail }),
    );
    library.Auth.setAccessToken(tokens.access_token);
    return new Promise((resolve, fail) =>
      library.API.request({
        url: '/v2/user/me',
        success: ({ id, properties, kakao_account: account }) =>
          resolve({
            id,
            nickname: properties?.nickname ?? '',
            profile_image: properties?.profile_image ?? '',
            email: account?.email ?? '',
            email_valid: !!account?.is_email_valid,
            access_token: tokens.access_token,
            refresh_token: tokens.refresh_token,
          }),
        fail,
      }),
    );
  }

  async logout(): Promise<void> {
    try {
      const plugin = await this.kakao.plugin();
      if (plugin) await plugin.logout();
      else this.kakao.library()?.Auth.logout();
    } catch (error) {
      console.info('Kakao', error);
    }
  }

  async askForEmailAgree(): Promise<{ status: string }> {
    const answer = (await (await this.kakao.plugin())?.askForEmailAgree()) ?? false;
    if (answer && answer.status === 'success') return answer;
    throw answer as unknown;
  }

  /** Serves every provider. */
  getProviderUser(provider: string, id: Id, body: ProviderAuth): Observable<LoginResponse> {
    return this.http.post<LoginResponse>(api`/provider-user/${provider}/${id}`, body);
  }

  async share(feed: KakaoFeedTemplate): Promise<void> {
    const [a, b] = feed.images ?? [];
    const images = feed.images?.length === 1 ? [a, a, a] : feed.images?.length === 2 ? [a, b, a] : (feed.images ?? []);
    const custom_feed_template = {
      ...feed,
      images,
      title: stripHtmlTags(feed.title),
      content: stripHtmlTags(feed.content),
    };
    await logged(async () => (await this.kakao.plugin())?.shareFeed({ custom_feed_template }));
  }

  async shareList(custom_list_template: KakaoListTemplate): Promise<void> {
    await logged(async () => (await this.kakao.plugin())?.shareList({ custom_list_template }));
  }

  shareShopList = (shops: Partial<Shop>[], title: string, moreRoute: string, hasRequest = false) =>
    this.shareList(listOf(shopRows(shops, hasRequest), title, moreRoute));
  shareProductList = (products: Product[], title: string, moreRoute: string, hasRequest = false) =>
    this.shareList(listOf(productRows(products, this.money, hasRequest), title, moreRoute));
  shareShopProductList = (products: Product[], shop: Partial<Shop>, title: string, moreRoute: string) =>
    this.shareList(listOf(shopProductRows(products, shop, this.money), title, moreRoute));

  getSalesTimeText = salesTimeText;
  getShopKakaoFeedTemplate = shopFeed;
  getProductKakaoFeedTemplate = productFeed;

  private readonly money = (amount: number, currency?: string) => this.mycurrency.transform(amount, currency) ?? '';
}

async function logged(work: () => Promise<unknown>): Promise<void> {
  try {
    await work();
  } catch (error) {
    console.info('KakaoTalk', error);
  }
}
