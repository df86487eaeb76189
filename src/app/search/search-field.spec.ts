import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';

import { ToastService } from '@/core/feedback/toast-service';

import { SearchField } from './search-field';

const words = { type: vi.fn(), focus: vi.fn(), blur: vi.fn() };

@Component({
  imports: [SearchField],
  template: `<app-search-field [(text)]="text" [words]="words" (searched)="searched()" />`,
})
class Host {
  text = signal('');
  words = words;
  searched = vi.fn();
}

describe('SearchField', () => {
  const warningTopToast = vi.fn();

  /** The last letter is in the field, but the bar hasn't told of it yet. */
  const enter = async (value: string, composing: KeyboardEventInit = {}) => {
    TestBed.configureTestingModule({
      providers: [
        provideIonicAngular(),
        provideTranslateService(),
        { provide: ToastService, useValue: { warningTopToast } },
      ],
    });
    const fixture = TestBed.createComponent(Host);
    await fixture.whenStable();
    const field = document.createElement('input');
    field.value = value;
    (fixture.nativeElement as HTMLElement).querySelector('ion-searchbar')!.append(field);
    field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, ...composing }));
    return fixture.componentInstance;
  };

  it('searches for what stands in the field', async () => {
    const host = await enter('bun cha ');
    expect(host.searched).toHaveBeenCalledOnce();
    expect(host.text()).toBe('bun cha');
  });

  it('leaves the key to a syllable that is being composed', async () => {
    const host = await enter('분ㅉ', { isComposing: true, keyCode: 229 });
    expect(host.searched).not.toHaveBeenCalled();
  });

  it('searches on the key of an Android keyboard, to which the last word is still being composed', async () => {
    const host = await enter('bun cha', { isComposing: true, keyCode: 13 });
    expect(host.searched).toHaveBeenCalledOnce();
  });

  it('asks for a word when there is none', async () => {
    const host = await enter(' ');
    expect(host.searched).not.toHaveBeenCalled();
    expect(warningTopToast).toHaveBeenCalledWith('검색어를 입력해주세요');
  });
});
