import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

/** Asks visitors to sign in, in place of what signed-in people see there. */
@Component({
  selector: 'app-require-login',
  imports: [RouterLink, TranslatePipe],
  template: `
    <a routerLink="/session/login">
      <img src="assets/images/login-full.png" alt="" width="150" height="150" />
      <strong>{{ '로그인이 필요한 서비스입니다' | translate }}</strong>
      <span class="button main wide">{{ '로그인' | translate }}</span>
    </a>
  `,
  styles: `
    a {
      display: grid;
      justify-items: center;
      gap: var(--space-4);
      max-width: 440px;
      margin: auto;
      padding: var(--space-10) var(--edge);
      color: inherit;
      font-size: var(--text-l);
      text-align: center;
      text-decoration: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RequireLogin {}
