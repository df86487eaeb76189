import { refuse } from './api/context';
import type { City } from './city/city';
import { addThousandShops } from './city/shops';

/** How the city behaves; tests and curious people change it while it runs. */
export interface Scene {
  /** Every answer of the backend takes this many milliseconds more. */
  delay: number;
  /** The next answer of the backend, or all of them, fail with this status. */
  fail?: { status: number; once: boolean } | undefined;
  /** What becomes of the city when the scene begins. */
  begin?: (city: City) => void;
}

const usual: Scene = { delay: 0 };

const scenes: Record<string, Scene> = {
  fresh: usual,
  slow: { delay: 2000 },
  thousand: { delay: 0, begin: addThousandShops },
  broken: { delay: 0, fail: { status: 500, once: false } },
};

const messages: Record<number, string> = {
  401: '',
  403: 'This action is unauthorized.',
  422: 'The given data was invalid.',
  429: 'Too Many Attempts.',
  500: 'Server Error',
};

/** "slow", "broken", "thousand" more noodle shops, "fresh" again, or "status-429" for the next request alone. */
export function sceneOf(name: string): Scene | undefined {
  const status = Number(/^status-(\d{3})$/.exec(name)?.[1]);
  if (status) return { delay: 0, fail: { status, once: true } };
  return Object.hasOwn(scenes, name) ? { ...scenes[name]! } : undefined;
}

/** Does to a request what the scene does to all. */
export async function play(scene: Scene): Promise<void> {
  if (scene.delay) await new Promise((resolve) => setTimeout(resolve, scene.delay));
  const { fail } = scene;
  if (!fail) return;
  if (fail.once) scene.fail = undefined;
  throw refuse(fail.status, messages[fail.status] ?? 'Error');
}
