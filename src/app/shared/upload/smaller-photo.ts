/** Larger than most photos with a side of `shorter` pixels, in bytes. */
const large = 1_500_000;
/** The longer side has no limit: in a tall picture of a whole menu the prices stay readable. */
const shorter = 1500;

export const isLarge = ({ type, size }: File): boolean => type === 'image/jpeg' && size > large;

/**
 * Cameras take photos that the backend refuses for their size. Shown as it is, even small, one of them takes more memory
 * than some phones leave a page; drawn like this, it takes little. What can't be made smaller stays as it is.
 */
export async function smaller(file: File): Promise<File> {
  const photo = new Image();
  photo.src = URL.createObjectURL(file);
  await new Promise((resolve) => (photo.onload = photo.onerror = resolve));
  URL.revokeObjectURL(photo.src);
  const scale = Math.min(1, shorter / Math.min(photo.width, photo.height));
  const canvas = new OffscreenCanvas(photo.width * scale, photo.height * scale);
  const context = canvas.getContext('2d')!;
  // So that no page recognizes people, some browsers give noise for whatever a canvas shows. Others change it by 1.
  if (context.getImageData(0, 0, 1, 1).data.some((value) => value > 1)) return file;
  context.drawImage(photo, 0, 0, canvas.width, canvas.height);
  const made = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.85 });
  return made.size < file.size ? new File([made], file.name, { type: made.type }) : file;
}
