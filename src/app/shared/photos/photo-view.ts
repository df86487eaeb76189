export interface PhotoView {
  url: string;
  title?: string;
  /** The viewer opens at the first photo that has this. */
  selected?: boolean;
}

/** A quick pull down closes the viewer; on a photo that is zoomed in it moves the photo. */
export function closesViewer({ deltaY, velocityY }: { deltaY: number; velocityY: number }, scale = 1): boolean {
  return scale <= 1 && deltaY > 100 && velocityY > 0.2;
}
