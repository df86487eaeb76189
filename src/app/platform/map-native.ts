import { MapArea, MapCamera, MapFrame, MapId, MapMarker, MapOptions, MapPoint, MapView, plainInfo } from './map-view';
import { pluginIfThere } from './native-plugin';

interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** The part of a page that scrolls. */
type Scroller = HTMLElement & { getScrollElement(): Promise<HTMLElement> };

type Heard =
  | { event: 'click' | 'dragEnd'; point: MapPoint }
  | { event: 'dragStart' | 'infoClosed' }
  | { event: 'markerClick'; id: MapId }
  | { event: 'settled'; frame: MapFrame };

/** Our shell's map view. It lies under the web view, which lets touches through where the page is clear. */
export interface MapPlugin {
  open(options: { box: Box; camera: MapCamera }): Promise<void>;
  place(options: { box: Box }): Promise<void>;
  move(options: { camera: MapCamera }): Promise<void>;
  setMarkers(options: { markers: (Omit<MapMarker, 'info'> & { title: string })[] }): Promise<void>;
  setAreas(options: { areas: MapArea[] }): Promise<void>;
  openInfo(options: { id: MapId | null }): Promise<void>;
  allowDragging(options: { allowed: boolean }): Promise<void>;
  close(): Promise<void>;
  addListener(event: 'map', heard: (said: Heard) => void): Promise<{ remove(): Promise<void> }>;
}

export const mapPlugin = pluginIfThere<MapPlugin>('Map');

function boxOf(element: HTMLElement): Box {
  const { x, y, width, height } = element.getBoundingClientRect();
  return { x, y, width, height };
}

type Change = 'setMarkers' | 'setAreas' | 'openInfo' | 'allowDragging';

/**
 * The shell has a single map. It belongs to the page on screen, once that has stopped sliding: each page gives it back
 * when it is left, and draws its own again on return.
 */
export function openNativeMap(
  plugin: MapPlugin,
  element: HTMLElement,
  { camera, listener }: Pick<MapOptions, 'camera' | 'listener'>,
): MapView {
  const page = element.closest<HTMLElement>('.ion-page')!;
  const drawn = new Map<Change, object>();
  let isShown = false;

  const ear = plugin.addListener('map', (said) => {
    if (!isShown) return;
    if (said.event === 'click') listener.click(said.point);
    else if (said.event === 'dragEnd') listener.dragEnd(said.point);
    else if (said.event === 'markerClick') listener.markerClick(said.id);
    else if (said.event === 'settled') {
      camera = { ...said.frame.center, zoom: said.frame.zoom };
      listener.settled(said.frame);
    } else listener[said.event]();
  });
  const draw = <C extends Change>(change: C, options: Parameters<MapPlugin[C]>[0]) => {
    drawn.set(change, options);
    if (isShown) void plugin[change](options as never);
  };

  const place = () => void (isShown && plugin.place({ box: boxOf(element) }));
  const resized = new ResizeObserver(place);
  // The map moves along when the page scrolls.
  let scrolled: HTMLElement | undefined;
  void element
    .closest<Scroller>('ion-content')
    ?.getScrollElement()
    .then((scroller) => (scrolled = scroller).addEventListener('scroll', place, { passive: true }));

  const show = () => {
    if (isShown || !element.isConnected) return;
    isShown = true;
    document.documentElement.classList.add('over-map');
    void plugin.open({ box: boxOf(element), camera });
    for (const [change, options] of drawn) void plugin[change](options as never);
    resized.observe(element);
  };
  const hide = () => {
    if (!isShown) return;
    isShown = false;
    document.documentElement.classList.remove('over-map');
    void plugin.close();
    resized.disconnect();
  };
  const leave = () => {
    hide();
    // No event tells that a swipe back was given up: looks whether the page has stayed.
    void standsStill(page).then((isSeen) => isSeen && show());
  };
  page.addEventListener('ionViewDidEnter', show);
  page.addEventListener('ionViewWillLeave', leave);
  void standsStill(page).then((isSeen) => isSeen && show());

  return {
    move(target) {
      camera = { ...camera, ...target };
      if (isShown) void plugin.move({ camera: target });
    },
    setMarkers: (markers) =>
      // The shell reads pictures from the app's own files.
      draw('setMarkers', { markers: markers.map(({ info, ...marker }) => ({ ...marker, title: plainInfo(info) })) }),
    setAreas: (areas) => draw('setAreas', { areas }),
    openInfo: (id) => draw('openInfo', { id: id ?? null }),
    allowDragging: (allowed) => draw('allowDragging', { allowed }),
    close() {
      hide();
      page.removeEventListener('ionViewDidEnter', show);
      page.removeEventListener('ionViewWillLeave', leave);
      scrolled?.removeEventListener('scroll', place);
      void ear.then((handle) => handle.remove());
    },
  };
}

/** Waits while the page slides in or out, and answers whether it is the one that people see then. */
async function standsStill(page: HTMLElement): Promise<boolean> {
  const isMoving = () => page.style.pointerEvents === 'none' || page.classList.contains('ion-page-invisible');
  do await new Promise((resolve) => setTimeout(resolve, 100));
  while (isMoving());
  // A page that was left is hidden a moment later.
  await new Promise((resolve) => setTimeout(resolve, 100));
  return page.isConnected && !isMoving() && !page.classList.contains('ion-page-hidden');
}
