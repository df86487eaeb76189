import { Injectable, inject } from '@angular/core';
import { Meta, MetaDefinition, Title } from '@angular/platform-browser';
import { TranslateLoader, TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';

import { environment } from '../environment';
import type { TextTable } from './text-loader';

const appName = 'Tovelo - 우리 동네 맛집 배달';
const description =
  '실시간 배달 위치 확인 및 채팅이 가능한 배달 채팅 앱 입니다. 간편하게 버튼 한번 클릭으로 실시간 예약/배달 주문을 하세요.';
const keywords =
  'Tovelo,Tovelo 사장님,Tovelo 입점,토벨로,배달음식,배달,한식배달,치킨,입점문의,프랜차이즈,그랩,라라무브,쇼피푸드';
const image = `${environment.appUrl}/assets/images/tovelo-banner3.png?v1`;

/** The page's title and what other apps show of a link to it. */
@Injectable({ providedIn: 'root' })
export class MetaData {
  private readonly title = inject(Title);
  private readonly meta = inject(Meta);
  private readonly texts = inject(TranslateLoader);
  private readonly translate = inject(TranslateService);
  private asked = 0;

  /** Whether a page has named itself already. */
  get isSet(): boolean {
    return this.asked > 0;
  }

  async updateAll(
    title = appName,
    about = description,
    words = keywords,
    locale = 'ko',
    app = appName,
    path = '',
    picture = image,
  ): Promise<void> {
    const turn = ++this.asked;
    const tags = await this.tags(title, about, words, locale, app, path, picture);
    // Another page has set its title meanwhile.
    if (turn !== this.asked) return;
    this.title.setTitle(this.translate.instant(title) as string);
    for (const tag of tags) this.meta.updateTag(tag);
  }

  async addAll(
    title = appName,
    about = description,
    words = keywords,
    locale = 'ko',
    app = appName,
    path = '',
    picture = image,
  ): Promise<void> {
    const [, ...tags] = await this.tags(title, about, words, locale, app, path, picture);
    this.title.setTitle(this.translate.instant(title) as string);
    for (const tag of tags) {
      this.meta.addTag(tag.property === 'og:description' ? { ...tag, content: about } : tag, true);
    }
  }

  trans(table: TextTable, key: string): string {
    return table[key] || key;
  }

  private async tags(
    title: string,
    about: string,
    words: string,
    locale: string,
    app: string,
    path: string,
    picture: string,
  ): Promise<MetaDefinition[]> {
    const table = (await firstValueFrom(this.texts.getTranslation(locale))) as TextTable;
    const text = (key: string) => (key ? this.trans(table, key) : '');
    const web = `${environment.appUrl}${path}`;
    const link = `tovelo://docs${path}`;
    return [
      { name: 'title', content: text(title) },
      { name: 'keywords', content: text(words) },
      { name: 'description', content: text(about) },
      { property: 'og:type', content: 'website' },
      { property: 'og:title', content: text(title) },
      { property: 'og:description', content: text(about) },
      { property: 'og:image', content: picture },
      { property: 'og:url', content: web },
      { property: 'al:android:url', content: link },
      { property: 'al:android:app_name', content: text(app) },
      { property: 'al:android:package', content: environment.androidPackage },
      { property: 'al:ios:url', content: link },
      { property: 'al:ios:app_name', content: text(app) },
      { property: 'al:ios:app_store_id', content: environment.appStoreId },
      { property: 'al:web:url', content: web },
    ];
  }
}
