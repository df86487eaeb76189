import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { searchOutline, timeOutline } from 'ionicons/icons';
import { Observable, map, of, switchMap } from 'rxjs';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { User } from '@/core/records/user';
import { searchForShop, searchForUser } from '@/search/open-search-modals';
import { ListState } from '@/shared/lists/list-state';
import { isSame } from '@/shared/once/merge';
import { OfficeHeader } from '@/shared/page/office-header';
import { SelectField } from '@/shop-manage/catalogue/fields/select-field';
import { TextField } from '@/shop-manage/catalogue/fields/text-field';
import { editedRecord } from '@/shop-manage/catalogue/records/edited-record';

import { codeGroups } from '../code-groups';
import { Fact } from '../facts';
import { ManageTodo, ManageTodoService, TodoEventService } from './manage-todo-service';
import { openShopManageHistories, openUserManageHistories } from './open-manage-histories';
import { todoColor } from './todo-color';
import { todoOpener } from './todo-opener';

/** Something to see to: written down here, given to somebody, and led to its end with a note of what was done. */
@Component({
  selector: 'app-todo',
  imports: [
    Fact,
    Icon,
    IonContent,
    ListState,
    OfficeHeader,
    ReactiveFormsModule,
    RouterLink,
    SelectField,
    TextField,
    TranslatePipe,
  ],
  templateUrl: './todo-page.html',
  styleUrls: ['../record-page.scss', './todo-page.scss'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TodoPage {
  private readonly events = inject(TodoEventService);
  private readonly manageTodoService = inject(ManageTodoService);
  private readonly modals = inject(ModalController);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly groups = codeGroups(['todo-type']);
  protected readonly types = computed(() => this.groups()['todo-type'] ?? []);
  protected readonly color = todoColor;
  protected readonly icons = { searchOutline, timeOutline };
  protected readonly gotoManageTodo = todoOpener();

  protected readonly page = editedRecord(
    (id) => (id === 'new' ? of({}) : this.manageTodoService.getById(id)),
    (todo: ManageTodo) => this.show(todo),
    () => this.edited(),
    '/shop-manage/todos',
  );
  protected readonly todo = signal<ManageTodo>({});
  protected readonly form = new FormGroup({
    type: new FormControl('', { nonNullable: true }),
    title: new FormControl('', { nonNullable: true }),
    description: new FormControl('', { nonNullable: true }),
    comment: new FormControl('', { nonNullable: true }),
  });

  /** The shop and the person that it is about. */
  protected readonly subjects = computed(() => {
    const { shop_id, shop_name, user_id, user_name } = this.todo();
    return [
      {
        label: '업소명',
        id: shop_id,
        name: shop_name,
        page: `/shop-manage/shops/${shop_id}`,
        histories: '업소매니지내역',
        openHistories: () => openShopManageHistories(this.modals, shop_id!),
        search: '상점검색',
        choose: () => this.searchShop(),
      },
      {
        label: '사용자명',
        id: user_id,
        name: user_name,
        histories: '사용자매니지내역',
        openHistories: () => openUserManageHistories(this.modals, user_id!),
        search: '사용자검색',
        choose: () => this.searchUser(({ id, name }) => ({ user_id: id, user_name: name })),
      },
    ].filter(({ id }) => id || this.page.isNew);
  });

  constructor() {
    void this.page.load();
  }

  protected chooseProcessUser = () =>
    this.searchUser(({ id, name }) => ({ process_user_id: id, process_user_name: name }));
  protected chooseBackupUser = () => this.searchUser((user) => ({ backup_user_id: user.id, backup_user: user }));

  protected saveConfirm(): void {
    const todo = this.edited();
    const missing = !todo.title ? '제목 입력해주세요' : !todo.type ? '타입을 선택해주세요' : '';
    if (missing) {
      void this.toastService.warningMiddleToast(missing);
      void this.soundService.playError();
    } else if (this.page.isNew) this.page.ask('저장하시겠습니까?', () => this.add({ ...todo, status: 'reception' }));
    else this.page.ask('저장하시겠습니까?', () => this.send(this.manageTodoService.update, '수정되었습니다'));
  }

  /** Also saves the edited fields. */
  protected changeStatusConfirm(status: 'processing' | 'completed'): void {
    if (!this.form.value.comment) {
      void this.toastService.warningMiddleToast('처리내용을 입력해주세요');
      return;
    }
    this.page.ask('처리상태를 변경하시겠습니까?', () =>
      this.send((todo) => this.manageTodoService.changeStatus(todo, status), '처리상태가 변경되었습니다'),
    );
  }

  private add(todo: ManageTodo): Promise<void> {
    const { type, title, description, shop_id, user_id, process_user_id, backup_user_id, status } = todo;
    const sent = { type, title, description, shop_id, user_id, process_user_id, backup_user_id, status };
    return this.page.send<unknown>(
      () => this.manageTodoService.add(todo),
      async () => {
        void this.toastService.successTopToast('등록되었습니다');
        await this.page.leave();
        this.events.publishManageTodoAdded(todo);
      },
      {
        form: this.page,
        update: (id) => this.manageTodoService.update({ ...todo, id }),
        find: () =>
          this.manageTodoService
            .getAllMass({ page: '1', search_text: '' })
            .pipe(map(({ manageTodos }) => manageTodos.find((one) => isSame(one, sent)))),
      },
    );
  }

  private send(action: (todo: ManageTodo) => Observable<unknown>, told: string): Promise<void> {
    const stored = () => this.manageTodoService.getById(this.page.id);
    return this.page.update({
      form: this.form,
      theirs: stored,
      write: (todo) => action(todo).pipe(switchMap(stored)),
      done: (todo) => {
        void this.toastService.successTopToast(told);
        this.page.showStored(todo);
        this.events.publishManageTodoUpdated(todo);
      },
    });
  }

  private edited = (): ManageTodo => ({ ...this.todo(), ...this.form.getRawValue() });

  private show(todo: ManageTodo): void {
    const { type = '', title = '', description = '', comment = '' } = todo;
    this.todo.set(todo);
    this.form.setValue({ type, title, description, comment });
  }

  private change(fields: ManageTodo): void {
    this.todo.update((todo) => ({ ...todo, ...fields }));
  }

  private async searchShop(): Promise<void> {
    const { data } = await searchForShop(this.modals);
    if (data?.state === 'selected') this.change({ shop_id: data.shop.id, shop_name: data.shop.name });
  }

  private async searchUser(fieldsOf: (user: Partial<User>) => ManageTodo): Promise<void> {
    const { data } = await searchForUser(this.modals);
    if (data?.state === 'selected') this.change(fieldsOf(data.user));
  }
}
