import { UploadChange, UploadFile, filesAfter } from './upload-file';

const stored: UploadFile = { id: 7, uid: '7', status: 'done', url: 'a' };
const fresh: UploadFile = { uid: 'x', status: 'complete', url: 'b' };
const shown = (files: UploadFile[]) => files.map(({ id, uid, status, url }) => `${id ?? uid}:${status}:${url}`);

it.each<[string, UploadChange, string[]]>([
  ['a stored picture is taken away', { id: '7', uid: '7', status: 'removed' }, ['7:removed:a', 'x:complete:b']],
  ['a new picture is taken away', { uid: 'x', status: 'removed' }, ['7:done:a']],
  ['a completion comes again', { uid: 'x', status: 'complete', response: 'c' }, ['7:done:a', 'x:complete:c']],
  [
    'another picture is there',
    { uid: 'y', status: 'complete', response: 'c' },
    ['7:done:a', 'x:complete:b', 'y:complete:c'],
  ],
  ['an upload fails', { uid: 'y', status: 'error' }, ['7:done:a', 'x:complete:b']],
  ['an upload runs', { uid: 'y', status: 'uploading', percent: 40 }, ['7:done:a', 'x:complete:b']],
])('knows what is left when %s', (_name, change, left) => {
  expect(shown(filesAfter([stored, fresh], change, 'picture'))).toEqual(left);
});
