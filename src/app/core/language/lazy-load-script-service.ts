import { DOCUMENT, Injectable, inject } from '@angular/core';
import { Observable, ReplaySubject } from 'rxjs';

interface TagWindow {
  dataLayer?: unknown[];
  gtag?: (...command: unknown[]) => void;
}

/** Adds outside scripts and stylesheets to the page, each address once. Later callers get the same outcome. */
@Injectable({ providedIn: 'root' })
export class LazyLoadScriptService {
  private readonly document = inject(DOCUMENT);
  private readonly loads = new Map<string, ReplaySubject<void>>();

  loadScript(address: string): Observable<void> {
    return this.once(address, (loaded) => {
      const script = this.document.createElement('script');
      script.onload = loaded;
      script.src = address;
      this.document.body.append(script);
    });
  }

  loadStyle(address: string): Observable<void> {
    return this.once(address, (loaded) => {
      const link = this.document.createElement('link');
      link.onload = loaded;
      link.rel = 'stylesheet';
      link.href = address;
      this.document.head.append(link);
    });
  }

  loadGoogleAnalyticsLib(address: string): Observable<void> {
    return this.once(address, (loaded, failed) => {
      const script = this.document.createElement('script');
      script.onload = loaded;
      script.onerror = () => failed(new Error(`Failed to load script: ${address}`));
      script.async = true;
      script.src = address;
      this.document.head.append(script);
    });
  }

  loadGoogleAnalytics(measurementId: string): void {
    const page = this.document.defaultView as unknown as TagWindow;
    const layer = (page.dataLayer ??= []);
    page.gtag = function () {
      // The tag reads the arguments object itself; it passes over arrays.
      // eslint-disable-next-line prefer-rest-params
      layer.push(arguments);
    };
    page.gtag('js', new Date());
    page.gtag('config', measurementId);
  }

  private once(address: string, add: (loaded: () => void, failed: (error: Error) => void) => void): Observable<void> {
    const known = this.loads.get(address);
    if (known) return known.asObservable();
    const load = new ReplaySubject<void>(1);
    this.loads.set(address, load);
    add(
      () => {
        load.next();
        load.complete();
      },
      (reason) => load.error(reason),
    );
    return load.asObservable();
  }
}
