import { Film } from '@/core/records/product';
import { VideoSource } from '@/shared/photos/video';

/** The short cut of a film, as this browser can play it. */
export function filmSource({ hls_thumb_url, mp_thumb_url }: Film): VideoSource[] {
  const canStream = 'MediaSource' in window || 'ManagedMediaSource' in window;
  return canStream && hls_thumb_url
    ? [{ src: hls_thumb_url, type: 'video' }]
    : [{ src: mp_thumb_url ?? '', type: 'video/mp4' }];
}
