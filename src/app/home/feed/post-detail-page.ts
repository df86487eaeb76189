import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { pencilOutline } from 'ionicons/icons';
import { finalize } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { PageHeader } from '@/shared/lists/page-header';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { PostPart } from './post-part';
import { Post, PostService } from './post-service';

/** An article about shops, opened from a push or a link. */
@Component({
  selector: 'app-post-detail',
  imports: [DateToDayPipe, Empty, IonContent, IonIcon, ListSkeleton, PageHeader, PostPart],
  template: `
    <ion-header [appPage]="post()?.shop?.name ?? ''" back="/post" />
    <ion-content>
      @if (loading()) {
        <app-list-skeleton type="post-detail" />
      } @else if (failed()) {
        <app-empty
          [empty]="{ title: '내용을 불러오지 못했습니다', button_text: '다시 시도', button_event: 'add_comment' }"
          (AddComment)="load()"
        />
      }
      @if (post(); as post) {
        <time class="muted">{{ post.created_at | dateToDay }}</time>
        <app-post-part [post]="post" [isFirst]="true">
          @if (post.created_user_id) {
            <p class="muted">
              <ion-icon name="pencil-outline" aria-hidden="true" /> <i>Editor.</i> {{ post.created_user_name }}
            </p>
          }
        </app-post-part>
        @for (part of post.descendants; track part.id) {
          <app-post-part [post]="part" />
        }
      }
    </ion-content>
  `,
  styles: `
    time {
      display: block;
      padding: var(--space-3) var(--edge) 0;
      font-size: var(--text-s);
      text-align: end;
    }

    p {
      margin: 0;
    }

    ion-icon {
      vertical-align: -2px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PostDetailPage implements OnInit {
  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;
  private readonly location = inject(Location);
  private readonly postService = inject(PostService);
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);

  protected readonly loading = signal(true);
  protected readonly failed = signal(false);
  protected readonly post = signal<Post | undefined>(undefined);

  constructor() {
    addIcons({ pencilOutline });
  }

  ngOnInit(): void {
    this.load();
  }

  protected load(): void {
    this.loading.set(true);
    this.failed.set(false);
    this.postService
      .getById(this.id)
      .pipe(finalize(() => this.loading.set(false)))
      .subscribe({ next: (post) => this.take(post), error: () => this.failed.set(true) });
  }

  private take(post: Post): void {
    if (post.id) {
      this.post.set(post);
      return;
    }
    void this.toastService.dangerTopToast('포스트가 없습니다');
    // A link may have opened the app right here.
    if (this.router.lastSuccessfulNavigation()?.previousNavigation) this.location.back();
    else void this.router.navigateByUrl('/post', { replaceUrl: true });
  }
}
