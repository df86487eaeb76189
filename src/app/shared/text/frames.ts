const youtube = /^(?:https?:)?\/\/(?:www\.|m\.)?(youtube(?:-nocookie)?\.com\/embed\/[\w-]+(?:\?[^\s"'<>\\]*)?)$/;
const vimeo = /^(?:https?:)?(\/\/player\.vimeo\.com\/video\/[\w-]+(?:\?[^\s"'<>\\]*)?)$/;

/** The address of an embedded film of YouTube as its player wants it, in whichever form it was written. */
export function youtubeFrame(address: string): string | undefined {
  const film = youtube.exec(address.trim());
  return film ? `https://www.${film[1]}` : undefined;
}

/** The address that a frame of ours may show: films only, so that nobody puts a form of their own there. */
export function filmFrame(address: string | null | undefined): string | undefined {
  const film = vimeo.exec(address?.trim() ?? '');
  return film ? `https:${film[1]}` : youtubeFrame(address ?? '');
}
