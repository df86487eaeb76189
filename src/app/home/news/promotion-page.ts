import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { PromotionButton, PromotionService } from '@/core/market/promotion-service';
import { Id, notSignedIn } from '@/core/records/common';
import { UserService } from '@/core/user/user-service';
import { Shell } from '@/platform/shell';
import { ListState } from '@/shared/lists/list-state';
import { busy } from '@/shared/once/busy';
import { record } from '@/shared/once/record';
import { InAppBrowserService } from '@/shared/outside/in-app-browser-service';
import { PageHeader } from '@/shared/page/page-header';
import { ActiveMarkup } from '@/shared/text/active-markup';

/** An event, with buttons in its text that give something or lead somewhere. */
@Component({
  selector: 'app-promotion',
  imports: [ActiveMarkup, IonContent, ListState, PageHeader],
  template: `
    <ion-header appPage="이벤트상세" />
    <ion-content class="padded">
      <app-list-state [list]="promotion" skeleton="shop-detail-photo" />
      @if (promotion.value(); as promotion) {
        <h1 class="section-title">{{ promotion.title }}</h1>
        <time class="muted">{{ promotion.created_at }}</time>
        @for (file of promotion.files; track $index) {
          <img class="picture" [src]="file.url" alt="" />
        }
        <article [appActiveMarkup]="promotion.description" [calls]="calls"></article>
      }
    </ion-content>
  `,
  styleUrl: './article.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PromotionPage {
  private readonly alertService = inject(AlertService);
  private readonly inAppBrowserService = inject(InAppBrowserService);
  private readonly promotionService = inject(PromotionService);
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly router = inject(Router);
  private readonly shell = inject(Shell);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  private readonly id = this.route.paramMap.get('id')!;

  protected readonly promotion = record(() =>
    this.promotionService.getById(this.id, {
      from_path: this.route.paramMap.get('from_path') ?? '',
      from_query: this.route.queryParamMap.get('from') ?? '',
    }),
  );
  private readonly asking = busy();
  protected readonly acting = busy({ creates: true });
  protected readonly calls = { 'PromotionPage.onAction': (buttonId: Id) => this.onAction(buttonId) };

  constructor() {
    void this.promotion.refresh();
  }

  protected onAction(buttonId: Id): void {
    void this.asking
      .run(() => this.promotionService.getPromotionDescButtonById(this.id, buttonId))
      .then(
        ({ promotion_desc_button: button }) => button && !this.asking.isLeft() && this.ask(button),
        () => undefined,
      );
  }

  private ask(button: PromotionButton): void {
    const { alert_type, alert_title = '', alert_desc = '', prompt_placeholder } = button;
    if (!alert_type || !(alert_title || alert_desc)) void this.run(button);
    else if (alert_type === 'confirm') {
      void this.alertService.confirm(alert_title, () => void this.run(button), alert_desc);
    } else if (alert_type === 'prompt') {
      const answer = ({ name1 }: { name1: string }) => {
        if (!name1) return false;
        void this.run(button, name1);
        return true;
      };
      void this.alertService.prompt(alert_title, answer, alert_desc, '', prompt_placeholder);
    }
  }

  private async run({ id, type, navigate_path = '', toast_confirm }: PromotionButton, text?: string): Promise<void> {
    if (type === 'app-link') await this.router.navigateByUrl(navigate_path);
    else if (type === 'site-link') {
      if (this.shell.isNative) this.inAppBrowserService.blank(navigate_path);
      // The tap is over: a browser that opens no tab by now goes there in this one.
      else this.inAppBrowserService.system(Promise.resolve(navigate_path));
    } else if (type === 'action' && !this.acting()) {
      const body = text === undefined ? {} : { prompt_value: text };
      const isVisitor = !(await this.userService.getCurrentUser())?.id;
      try {
        await this.acting.run(() => this.promotionService.promotionDescButtonAction(this.id, id, body));
        if (toast_confirm) await this.toastService.successTopToast(toast_confirm);
      } catch (reason) {
        // Any other error has been shown, and so has the end of a user's sign-in.
        if (!isVisitor || reason !== notSignedIn || this.acting.isLeft()) return;
        void this.toastService.warningTopToast('로그인이 필요한 서비스입니다');
        await this.router.navigateByUrl('/session/login');
      }
    }
  }
}
