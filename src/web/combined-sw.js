// What comes from the backend has its own cache. A worker in between would hide the progress of an upload
// and answer in the place of a dead line.
self.addEventListener('fetch', (event) => {
  const { origin, pathname } = new URL(event.request.url);
  const isFileOfTheApp =
    event.request.method === 'GET' &&
    origin === self.location.origin &&
    !/^\/(api|sandbox|pictures|uploads|videos)\//.test(pathname);
  if (!isFileOfTheApp) event.stopImmediatePropagation();
});
importScripts('./ngsw-worker.js');
