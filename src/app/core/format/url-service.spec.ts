import { UrlService } from './url-service';

it('reads the query of a notification', () => {
  const read = (query: string) => new UrlService().createObjFromURI(query);
  expect(read('a=1&b[]=2&b[]=3')).toEqual({ a: '1', 'b[]': ['2', '3'] });
  expect(read('a=1&a=2&c')).toEqual({ a: '2', c: undefined });
  expect(read('name=%EA%B9%80&token=ab==')).toEqual({ name: '%EA%B9%80', token: 'ab==' });
  expect(read('')).toEqual({});
});
