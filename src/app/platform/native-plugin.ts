/**
 * A plugin of our own native shell, loaded at its first use:
 *
 *   private readonly player = nativePlugin<PlayerPlugin>('NativeAudio');
 *   await (await this.player()).play({ id });
 */
export function nativePlugin<T extends object>(name: string): () => Promise<T> {
  let loaded: Promise<T> | undefined;
  return () =>
    (loaded ??= import('@capacitor/core').then(({ Capacitor }) => withoutThen(Capacitor.registerPlugin<T>(name))));
}

/** Hides `then`: Capacitor has a method for every name, so `await` would take the plugin for a promise. */
function withoutThen<T extends object>(plugin: T): T {
  return new Proxy(plugin, {
    get: (target, name) => (name === 'then' ? undefined : Reflect.get(target, name)) as unknown,
  });
}

const patience = 10_000;

/** Resolves to `otherwise` when a plugin doesn't answer in time, or its question is left open. */
export async function inTime<T>(asked: Promise<T>, otherwise: T): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<T>((resolve) => (timer = setTimeout(() => resolve(otherwise), patience)));
  try {
    return await Promise.race([asked, late]);
  } finally {
    clearTimeout(timer);
  }
}

/** For plugins that a shell may lack: nothing comes where there is none. */
export function pluginIfThere<T extends object>(name: string): () => Promise<T | undefined> {
  const load = nativePlugin<T>(name);
  return async () => {
    const { Capacitor } = await import('@capacitor/core');
    return Capacitor.isPluginAvailable(name) ? load() : undefined;
  };
}
