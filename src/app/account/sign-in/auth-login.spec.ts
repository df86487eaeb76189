import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { LoginEventService } from '@/core/events/login-event-service';
import { pause } from '@/core/pause';
import { User } from '@/core/records/user';
import { LoginResponse } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { FirebaseAuthService } from '@/realtime/firebase-auth-service';

import { authLogin } from './auth-login';

const answer = { user: { id: 7 }, token: 'bearer', firebase_token: 'custom' } as LoginResponse;

describe('the end of every sign-in', () => {
  let steps: string[];
  let user: User | null;
  let isRealtimeBroken: boolean;
  let realtimeSignedIn: Subject<void>;

  const step =
    (name: string) =>
    async (...values: unknown[]) =>
      void steps.push(`${name} ${JSON.stringify(values)}`);
  const build = (name: string) => TestBed.runInInjectionContext(() => authLogin(async () => void steps.push(name)));

  beforeEach(() => {
    steps = [];
    user = null;
    isRealtimeBroken = false;
    realtimeSignedIn = new Subject();
    TestBed.configureTestingModule({
      providers: [
        {
          provide: UserService,
          useValue: {
            getCurrentUser: async () => user,
            saveSignIn: (signedIn: User, token: string) => step('stored')((user = signedIn), token),
          },
        },
        {
          provide: FirebaseAuthService,
          useValue: {
            firebaseLogin: async (token: string) => {
              await step('realtime')(token);
              if (isRealtimeBroken) throw new Error('refused');
              realtimeSignedIn.next();
            },
            tryFirebaseLogin: step('retry'),
          },
        },
        {
          provide: LoginEventService,
          useValue: {
            publishLoginAfter: step('announced'),
            getFirebaseLoginAfterObservable: () => realtimeSignedIn,
          },
        },
      ],
    });
  });

  it('stores, signs in to the realtime database, announces and goes on, one after the other', async () => {
    await build('page')(answer);
    expect(steps).toEqual(['stored [{"id":7},"bearer"]', 'realtime ["custom"]', 'announced [{"id":7}]', 'page']);
  });

  it.each([
    ['announces and goes on', answer.user, ['announced [{"id":7}]', 'page']],
    ['does nothing for somebody who has signed out since', null, []],
  ])('stays when the realtime database refuses; a second try that gets through %s', async (_, now, next) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    isRealtimeBroken = true;
    await build('page')(answer);
    expect(steps.slice(1)).toEqual(['realtime ["custom"]', 'retry []']);
    user = now;
    realtimeSignedIn.next();
    realtimeSignedIn.next();
    await pause(0);
    expect(steps.slice(3)).toEqual(next);
  });

  it('lets only the newest sign-in navigate', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const [page, modal] = [build('page'), build('modal')];
    isRealtimeBroken = true;
    await page(answer);
    isRealtimeBroken = false;
    await modal(answer);
    expect(steps).toContain('modal');
    expect(steps).not.toContain('page');
  });
});
