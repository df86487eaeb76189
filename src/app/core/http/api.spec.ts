import { environment } from '../environment';
import { api, form } from './api';
import { errorText } from './bug-report-service';

it.each([
  [api`/shops/${12}/simple`, '/shops/12/simple'],
  [api`/shops/${'1/likes?x=#'}`, '/shops/1%2Flikes%3Fx%3D%23'],
  [api`/type-shops/${'새 가게'}`, '/type-shops/%EC%83%88%20%EA%B0%80%EA%B2%8C'],
])('%s stays the resource that was meant', (address, path) => {
  expect(address).toBe(environment.apiUrl + path);
});

it.each(['.', '..'])('"%s" does not climb the path', (id) => {
  expect(new URL(api`/users/${id}/profile`).pathname).toMatch(/\/users\/[^/]+\/profile$/);
});

it('writes a form with each parameter once, in order', () => {
  expect(form({ worker_id: '', agency_id: null, note: 'a+b & c', is_ready: true }).toString()).toBe(
    'worker_id=&agency_id=&note=a%2Bb%20%26%20c&is_ready=true',
  );
});

it('says in a report what an error was', () => {
  const error = Object.assign(new Error('permission denied'), { code: 'PERMISSION_DENIED' });
  expect(JSON.parse(errorText(error))).toMatchObject({
    name: 'Error',
    message: 'permission denied',
    code: 'PERMISSION_DENIED',
    stack: expect.stringContaining('api.spec') as string,
  });
  expect([errorText('offline'), errorText({ status: 3 }), errorText(undefined)]).toEqual([
    '"offline"',
    '{"status":3}',
    'undefined',
  ]);
});
