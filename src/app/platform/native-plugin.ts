/**
 * A plugin of our own native shell, loaded at its first use:
 *
 *   private readonly player = nativePlugin<PlayerPlugin>('NativeAudio');
 *   await (await this.player()).play({ id });
 */
export function nativePlugin<T extends object>(name: string): () => Promise<T> {
  let loaded: Promise<T> | undefined;
  return () =>
    (loaded ??= import('@capacitor/core').then(({ registerPlugin }) => withoutThen(registerPlugin<T>(name))));
}

/** Capacitor answers every name with a method, and what has a `then` is awaited for ever. */
function withoutThen<T extends object>(plugin: T): T {
  return new Proxy(plugin, {
    get: (target, name) => (name === 'then' ? undefined : Reflect.get(target, name)) as unknown,
  });
}
