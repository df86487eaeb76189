import { ChangeDetectionStrategy, Component, OnInit, computed, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline, locationOutline, trendingUpOutline } from 'ionicons/icons';

import { LocationEventService } from '@/core/events/location-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { OrderShip } from '@/core/records/user';
import { SettingStorage } from '@/core/storage/setting-storage';
import { UserService } from '@/core/user/user-service';
import { ElasticSearchService } from '@/search/elastic-search-service';
import { indexSuggestions } from '@/search/index-suggestions';
import { SearchBox } from '@/search/search-box';
import type { AutocompleteHit } from '@/search/search-complete-service';
import { SearchField } from '@/search/search-field';
import { SearchStorage } from '@/search/search-storage';
import { Newest } from '@/shared/once/newest';

import { SearchRankGroupService, SearchWordRanks } from './search-rank-group-service';

/** Where a search begins: what was looked for before, here and by everybody. */
@Component({
  selector: 'app-integrated-search',
  imports: [
    Icon,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonToolbar,
    RouterLink,
    SearchBox,
    SearchField,
    TranslatePipe,
  ],
  templateUrl: './integrated-search-page.html',
  styleUrl: './integrated-search-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IntegratedSearchPage implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly elasticSearchService = inject(ElasticSearchService);
  private readonly router = inject(Router);
  private readonly searchRankGroupService = inject(SearchRankGroupService);
  private readonly searchStorage = inject(SearchStorage);
  private readonly settingStorage = inject(SettingStorage);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;
  protected readonly icons = { closeOutline, locationOutline, trendingUpOutline };
  private readonly field = viewChild.required(SearchField);

  private isNew = true;
  protected readonly searchText = signal(this.query.get('searchText') ?? '');
  private searchContent = this.query.get('searchContent') || 'base';
  private searchType = this.query.get('searchType') || '1';

  private readonly orderShip = signal<OrderShip | null>(null);
  protected readonly isLocating = inject(LocationEventService).isLocating;
  protected readonly hasPlace = computed(() => !!this.orderShip()?.lat && !!this.orderShip()?.lng);
  protected readonly address = computed(() => (this.hasPlace() && this.orderShip()?.short_address) || '');
  protected readonly resentSearchWords = signal<string[]>([]);
  private readonly ranksRequest = new Newest();
  private readonly ranks = signal<SearchWordRanks>({});
  protected readonly trending = computed(() => this.ranks().trending?.data ?? []);
  protected readonly periods = computed(() =>
    [
      { title: '주간 검색순위', group: this.ranks().weekly },
      { title: '월간 검색순위', group: this.ranks().monthly },
    ].filter(({ group }) => group?.data?.length),
  );
  protected readonly isTest = signal(false);

  protected readonly words = indexSuggestions({
    once: true,
    mayAsk: () => {
      if (this.isPlaceless()) void this.toastService.warningMiddleToast('검색위치를 설정해주세요');
      return this.hasPlace();
    },
  });

  constructor() {
    inject(LocationEventService)
      .getAddressChangedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((place) => this.lookAround(place));
  }

  async ngOnInit(): Promise<void> {
    void this.settingStorage.getIsTest().then((isTest) => this.isTest.set(isTest));
    this.lookAround(await this.userService.getOrderShip());
  }

  /** Also on return from a search, whose word is in the list now. */
  ionViewWillEnter(): void {
    void this.readWords();
  }

  ionViewDidEnter(): void {
    if (this.isNew) void this.field().focus();
    this.isNew = false;
  }

  protected async gotoSearch(): Promise<void> {
    if (this.isPlaceless()) {
      void this.toastService.warningTopToast('검색지역을 선택해주세요');
      void this.router.navigateByUrl('/delivery-address/delivery');
      return;
    }
    this.words.close();
    const { searchType, searchContent } = this;
    const searchText = this.searchText();
    await this.router.navigate(['/search'], { queryParams: { searchType, searchText, searchContent } });
    this.searchText.set('');
    await this.searchStorage.saveSearchWords(searchText);
    await this.readWords();
  }

  protected clickWord(word: string): void {
    this.searchText.set(word);
    void this.gotoSearch();
  }

  protected selectSearchWord({ word, type }: AutocompleteHit['_source']): void {
    if (type === 1) this.searchContent = 'base';
    if (type === 2) [this.searchContent, this.searchType] = ['shop', '2'];
    this.clickWord(word);
  }

  protected clickDelete(at: number): void {
    this.resentSearchWords.update((words) => words.filter((_, i) => i !== at));
    void this.searchStorage.saveSearchWordsAll(this.resentSearchWords());
  }

  protected clearSearchWord(): void {
    void this.alertService.confirm('검색 기록을 삭제하시겠습니까?', () => {
      this.resentSearchWords.set([]);
      void this.searchStorage.clear();
    });
  }

  /** A phone that is still being located will have a place in a moment. */
  private isPlaceless = () => !this.hasPlace() && !this.isLocating();

  private async readWords(): Promise<void> {
    this.resentSearchWords.set((await this.searchStorage.getSearchWords()) ?? []);
  }

  private lookAround(place: OrderShip | null): void {
    this.orderShip.set(place);
    const here = { lat: Number(place?.lat) || 0, lng: Number(place?.lng) || 0 };
    this.words.setUp(this.elasticSearchService.getAutocomplete(here));
    this.ranksRequest.run(this.searchRankGroupService.getRankings()).subscribe({
      next: (ranks) => this.ranks.set(ranks),
      error: () => {},
    });
  }
}
