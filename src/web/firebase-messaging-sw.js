// Shows the browser's push messages, and tells open pages of them. The messaging library has a worker of its own,
// but that one would show each message a second time.

self.addEventListener('push', (event) => {
  if (!event.data) return;
  const push = event.data.json();
  event.waitUntil(Promise.all([show(push), tellPages(push)]));
});

self.addEventListener('notificationclick', (event) => {
  const target = new URL(event.notification.data?.url ?? '/', self.location.origin).href;
  event.notification.close();
  event.waitUntil(open(target));
});

function show({ notification, data }) {
  return self.registration.showNotification(notification?.title ?? 'Tovelo 알림', {
    body: notification?.body ?? '',
    icon: '/assets/icon/favicon.png',
    data: { url: data?.path ?? '/' },
  });
}

/** Open pages hear of it as from the messaging library's worker. */
async function tellPages(push) {
  for (const page of await pages()) {
    page.postMessage({ ...push, isFirebaseMessaging: true, messageType: 'push-received' });
  }
}

async function open(target) {
  const there = (await pages()).find(({ url }) => url === target);
  await (there ? there.focus() : self.clients.openWindow(target));
}

const pages = () => self.clients.matchAll({ type: 'window', includeUncontrolled: true });
