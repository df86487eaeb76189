import { Pipe, PipeTransform, SecurityContext, inject } from '@angular/core';
import { DomSanitizer, SafeValue } from '@angular/platform-browser';

import { boxedHtml } from './clean-html';
import { filmFrame } from './frames';

/**
 * Lets a template insert a value that Angular alone would strip too much of. Everything is cleaned for
 * its use first; no text is ever trusted as a script.
 */
@Pipe({ name: 'safe' })
export class SafePipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(value: string | null | undefined, kind: string): SafeValue {
    const text = value ?? '';
    switch (kind) {
      case 'html':
        return this.sanitizer.bypassSecurityTrustHtml(boxedHtml(text));
      case 'style':
        return this.sanitizer.bypassSecurityTrustStyle(this.sanitizer.sanitize(SecurityContext.STYLE, text) ?? '');
      case 'url':
        return this.sanitizer.bypassSecurityTrustUrl(this.sanitizer.sanitize(SecurityContext.URL, text) ?? '');
      case 'resourceUrl':
        return this.sanitizer.bypassSecurityTrustResourceUrl(filmFrame(text) ?? 'about:blank');
      case 'script':
        return this.sanitizer.bypassSecurityTrustScript('');
      default:
        throw new Error(`Invalid safe type specified: ${kind}`);
    }
  }
}
