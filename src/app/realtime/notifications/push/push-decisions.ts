/** What the person has chosen about sounds while the app is open. */
export interface PushSwitches {
  /** Also announce pushes about the screen that is open. */
  chatSound: boolean;
  soundsOff: boolean;
}

export interface Announcement {
  sound: boolean;
  /** How the toast shows, if it does; `here` marks it as about the screen that is open. */
  toast?: { duration: number; here: boolean };
}

const brief = { duration: 4000, here: false };

/** A push that arrives in the native shell while the app is in front. */
export function announceOnDevice(onPath: boolean, { chatSound, soundsOff }: PushSwitches): Announcement {
  return {
    sound: !soundsOff && (chatSound || !onPath),
    toast: onPath ? (chatSound ? { duration: 10_000, here: true } : undefined) : brief,
  };
}

/** In the browser only shop owners hear about other screens, unless they ask for more. */
export function announceInBrowser(
  onPath: boolean,
  isOwner: boolean,
  { chatSound, soundsOff }: PushSwitches,
): Announcement {
  return {
    sound: !soundsOff && (chatSound || (!onPath && isOwner)),
    toast: chatSound ? { duration: 10_000, here: onPath } : onPath ? undefined : brief,
  };
}

/** Where a tap on a notification leads, if it leads anywhere; a room replaces the room that is open. */
export function tapTarget(path: string | undefined, currentUrl: string | undefined) {
  if (!path || path === currentUrl) return undefined;
  return { path, replaceUrl: !!currentUrl?.startsWith('/chats/') };
}

const steps = ['confirm', 'start_cooking', 'start_delivery', 'soon', 'complete', 'cancel'];
const stepsIn = (language: string) => steps.map((step) => `order_${step}_${language}`);

/** Each channel of an Android device plays the sound of its name. */
export const channels = [
  'normal',
  'order',
  ...stepsIn('ko'),
  ...stepsIn('en'),
  ...stepsIn('ja'),
  'customer_order_delay_ko',
  'order_vi',
  ...stepsIn('vi'),
  'customer_order_delay_vi',
];
