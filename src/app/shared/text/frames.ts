const players = [
  'https://www.youtube.com/embed/',
  'https://www.youtube-nocookie.com/embed/',
  'https://player.vimeo.com/video/',
];

/** Whether a page may be shown in a frame of ours: videos only, so that nobody puts a form of their own there. */
export const isFrameAddress = (address: string) => players.some((player) => address.startsWith(player));
