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

export async function openNativeMap(
  plugin: MapPlugin,
  element: HTMLElement,
  { camera, listener }: Pick<MapOptions, 'camera' | 'listener'>,
): Promise<MapView> {
  const ear = await plugin.addListener('map', (said) => {
    if (said.event === 'click') listener.click(said.point);
    else if (said.event === 'dragEnd') listener.dragEnd(said.point);
    else if (said.event === 'markerClick') listener.markerClick(said.id);
    else if (said.event === 'settled') listener.settled(said.frame);
    else listener[said.event]();
  });
  await plugin.open({ box: boxOf(element), camera });
  document.documentElement.classList.add('over-map');

  const place = () => void plugin.place({ box: boxOf(element) });
  const resized = new ResizeObserver(place);
  resized.observe(element);
  // A page may hold more than its map, which then moves along with it.
  const scrolled = await element.closest<Scroller>('ion-content')?.getScrollElement();
  scrolled?.addEventListener('scroll', place, { passive: true });

  return {
    move: (target) => void plugin.move({ camera: target }),
    setMarkers: (markers) =>
      void plugin.setMarkers({
        // The shell reads pictures from the app's own files.
        markers: markers.map(({ info, ...marker }) => ({ ...marker, title: plainInfo(info) })),
      }),
    setAreas: (areas) => void plugin.setAreas({ areas }),
    openInfo: (id) => void plugin.openInfo({ id: id ?? null }),
    allowDragging: (allowed) => void plugin.allowDragging({ allowed }),
    close() {
      resized.disconnect();
      scrolled?.removeEventListener('scroll', place);
      document.documentElement.classList.remove('over-map');
      void ear.remove();
      void plugin.close();
    },
  };
}
