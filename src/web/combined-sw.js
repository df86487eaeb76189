// What is sent to the backend needs no cache, and an upload that passes a worker tells no progress.
self.addEventListener('fetch', (event) => {
  if (event.request.method !== 'GET') event.stopImmediatePropagation();
});
importScripts('./ngsw-worker.js');
