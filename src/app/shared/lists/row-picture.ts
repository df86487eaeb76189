import { Directive, ElementRef, OnChanges, inject, input } from '@angular/core';

/** A picture in the rows of a long list: until a new one is here, none shows rather than the last record's. */
@Directive({ selector: 'img[appRowPicture]', host: { loading: 'lazy' } })
export class RowPicture implements OnChanges {
  private readonly element = inject<ElementRef<HTMLImageElement>>(ElementRef).nativeElement;

  readonly url = input.required<string | null | undefined>({ alias: 'appRowPicture' });

  ngOnChanges(): void {
    this.element.removeAttribute('src');
    this.element.src = this.url() || 'assets/images/no-image.png';
  }
}
