import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { TranslatePipe } from '@ngx-translate/core';
import { searchOutline } from 'ionicons/icons';

import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ShopManageService } from '@/core/market/shop-manage-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { User } from '@/core/records/user';
import { Auth } from '@/core/user/auth';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { isWritten } from '@/shared/once/is-written';
import { Newest } from '@/shared/once/newest';
import { ModalHeader } from '@/shared/page/page-header';

import { FoundRow } from './found-row';
import { SearchService } from './search-service';

/** Finds the one person who has an e-mail address. The operator's managers also choose among themselves. */
@Component({
  selector: 'app-user-search-modal',
  imports: [Empty, FoundRow, Icon, IonContent, IonProgressBar, IonSearchbar, ListSkeleton, ModalHeader, TranslatePipe],
  template: `
    <ion-header appModal="사용자검색" (closed)="close()" />
    <ion-content>
      <div class="asked">
        <ion-searchbar
          #field
          inputmode="email"
          enterkeyhint="search"
          maxlength="50"
          [placeholder]="'검색하실 이메일을 입력해주세요' | translate"
          (keydown.enter)="enter($event)"
        />
        <button
          class="round-button"
          type="button"
          [attr.aria-label]="'검색' | translate"
          (click)="search(field.value ?? '')"
        >
          <app-icon [icon]="icon" />
        </button>
      </div>
      @if (loading()) {
        <ion-progress-bar type="indeterminate" />
        <app-list-skeleton type="chats" />
      } @else if (user().id) {
        <div class="rows">
          <button class="row" type="button" (click)="choose(user())">
            <app-found-row [picture]="user().avatar_url" [name]="user().name" [note]="user().email" />
          </button>
        </div>
      } @else {
        <app-empty [empty]="{ title: '검색 결과가 없습니다' }" />
      }
      @if (isManager()) {
        <h2 class="section-title">{{ '상점매니저' | translate }}</h2>
        <ul class="rows">
          @for (manager of shopManagers(); track manager.id) {
            <li>
              <button class="row" type="button" (click)="choose(manager)">
                <app-found-row [picture]="manager.avatar_url" [name]="manager.name" [note]="manager.email" />
              </button>
            </li>
          }
        </ul>
      }
    </ion-content>
  `,
  styles: `
    .asked {
      display: flex;
      align-items: center;
      padding: var(--space-2) var(--space-2) var(--space-2) 0;
    }

    .round-button {
      flex: none;
      font-size: 22px;
    }

    h2 {
      padding: var(--space-6) var(--edge) var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserSearchModal implements OnInit {
  private readonly auth = inject(Auth);
  private readonly overlay = inject(OwnOverlay);
  private readonly searchService = inject(SearchService);
  private readonly shopManageService = inject(ShopManageService);
  private readonly toastService = inject(ToastService);
  protected readonly icon = searchOutline;

  protected readonly user = signal<Partial<User>>(new User());
  protected readonly isManager = signal(false);
  protected readonly shopManagers = signal<Partial<User>[]>([]);
  private readonly request = new Newest();
  protected readonly loading = this.request.loading;

  async ngOnInit(): Promise<void> {
    this.isManager.set(await this.auth.isManager());
    if (!this.isManager()) return;
    this.shopManageService
      .getShopManagers()
      .subscribe({ next: (managers) => this.shopManagers.set(managers), error: () => {} });
  }

  protected enter(event: Event): void {
    if (!isWritten(event)) return;
    const field = event.target as HTMLInputElement;
    field.blur();
    this.search(field.value);
  }

  protected search(email: string): void {
    if (!email) {
      void this.toastService.warningMiddleToast('이에일을 입력해주세요');
      return;
    }
    this.request.run(this.searchService.userByEmail(email)).subscribe({
      next: (user) => this.user.set(user ?? new User()),
      error: () => {},
    });
  }

  protected choose(user: Partial<User>): void {
    void this.overlay.close({ state: 'selected', user });
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
