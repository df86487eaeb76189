import { Subject } from 'rxjs';

import { Newest } from './newest';

describe('Newest', () => {
  it('lets only the newest request answer', () => {
    const search = new Newest();
    const [slow, quick] = [new Subject<string>(), new Subject<string>()];
    const heard: string[] = [];
    search.run(slow).subscribe((text) => heard.push(text));
    search.run(quick).subscribe((text) => heard.push(text));

    quick.next('quick');
    slow.next('slow');
    expect(heard).toEqual(['quick']);
    expect(slow.observed).toBe(false);
  });

  it('loads until the newest has ended, whatever the outcome', () => {
    const search = new Newest();
    const [first, second] = [new Subject<string>(), new Subject<string>()];
    search.run(first).subscribe();
    search.run(second).subscribe({ error: () => undefined });
    expect(search.loading()).toBe(true);
    second.error('No');
    expect(search.loading()).toBe(false);
  });
});
