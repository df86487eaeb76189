import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { map } from 'rxjs';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Id } from '@/core/records/common';
import { CountryChoice } from '@/location/city-choice';
import { ListState } from '@/shared/lists/list-state';
import { PageHeader } from '@/shared/page/page-header';
import { CodeGroupLabelPipe } from '@/shared/status/labels';
import { Choice } from '@/shop-manage/catalogue/fields/choice';
import { refusedFinder, showMissing } from '@/shop-manage/catalogue/fields/editor-field';
import { SelectField } from '@/shop-manage/catalogue/fields/select-field';
import { TextField } from '@/shop-manage/catalogue/fields/text-field';
import { editedRecord } from '@/shop-manage/catalogue/records/edited-record';

import { CityField } from './city-field';
import { PlaceField } from './place-field';
import { ShopTask, ShopTaskBuildForm } from './shop-task-build-form';
import { ShopTaskOnboard, ShopTaskService } from './shop-task-service';

/** Where somebody asks to join with a shop, and sees how far the request is. */
@Component({
  selector: 'app-onboard-register',
  imports: [
    CityField,
    CodeGroupLabelPipe,
    IonContent,
    IonFooter,
    ListState,
    PageHeader,
    PlaceField,
    ReactiveFormsModule,
    SelectField,
    TextField,
    TranslatePipe,
  ],
  templateUrl: './onboard-register-page.html',
  styleUrl: './onboard-register-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OnboardRegisterPage {
  private readonly shopTaskBuildForm = inject(ShopTaskBuildForm);
  private readonly shopTaskService = inject(ShopTaskService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly showRefused = refusedFinder();

  protected readonly page = editedRecord(
    () => this.shopTaskService.createEditOnboard({ create_type: 'onboard' }),
    (answer: ShopTaskOnboard) => this.show(answer),
    () => this.form()!.value,
  );
  /** The request's id, once it is stored. */
  private id: Id = '';
  protected readonly options = signal<ShopTaskOnboard['options'] | undefined>(undefined);
  protected readonly form = signal<ReturnType<ShopTaskBuildForm['buildShopTaskForm']> | undefined>(undefined);

  protected readonly countries = computed(() => {
    const said = ({ title }: { title: string }) => this.translate.instant(title) as string;
    return (this.options()?.service_area_options ?? []).map(({ children = [], ...country }): CountryChoice => ({
      ...country,
      title: said(country),
      children: children.map((city) => ({ ...city, title: said(city) })),
    }));
  });
  protected readonly callingCodes = computed(() =>
    this.countries().map(({ calling_code }): Choice => ({ value: calling_code!, text: `+${calling_code}` })),
  );
  protected readonly colors: Partial<Record<string, string>> = { processing: 'blue', completed: 'cyan' };

  constructor() {
    void this.page.load();
  }

  protected saveConfirm(): void {
    const form = this.form()!;
    showMissing(form);
    if (form.invalid) {
      void this.soundService.playError();
      this.showRefused();
      return;
    }
    this.page.ask('저장하시겠습니까?', () => this.save());
  }

  private save(): Promise<void> {
    const form = this.form()!;
    const task = form.value;
    const stored = this.shopTaskService.createEditOnboard({ create_type: 'onboard' });
    const update = (id: Id, shop_task_form: ShopTask) =>
      this.shopTaskService.update(id, { shop_task_form }).pipe(map(() => ({ id, form: shop_task_form })));
    if (this.id) {
      return this.page.update({
        form,
        theirs: () => stored.pipe(map((answer) => this.shopTaskBuildForm.buildShopTaskForm(answer.form).value)),
        write: (merged) => update(this.id, merged),
        done: (saved) => this.finish(saved, '수정되었습니다'),
      });
    }
    return this.page.send(
      () =>
        this.shopTaskService
          .store({ shop_task_form: task })
          .pipe(map(({ shop_task }) => ({ id: shop_task.id, form: task }))),
      (saved) => this.finish(saved, '입점 요청이 완료되었습니다'),
      // Each person has one request at most.
      { form: this.page, update: (id) => update(id, task), find: () => stored },
    );
  }

  private finish(saved: Pick<ShopTaskOnboard, 'id' | 'form'>, text: string): void {
    this.page.showStored({ ...this.page.state.value()!, ...saved });
    void this.toastService.successTopToast(text);
  }

  private show({ id, form, options }: ShopTaskOnboard): void {
    this.id = id;
    this.options.set(options);
    this.form.set(this.shopTaskBuildForm.buildShopTaskForm(form));
  }
}
