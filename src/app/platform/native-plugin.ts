/**
 * A plugin of our own native shell, loaded at its first use. Its proxy has a method for every name,
 * `then` included, so a promise that resolved to the bare proxy would never end: it comes in a record.
 *
 *   private readonly player = nativePlugin<PlayerPlugin>('NativeAudio');
 *   const { plugin } = await this.player();
 */
export function nativePlugin<T extends object>(name: string): () => Promise<{ plugin: T }> {
  let loaded: Promise<{ plugin: T }> | undefined;
  return () =>
    (loaded ??= import('@capacitor/core').then(({ registerPlugin }) => ({ plugin: registerPlugin<T>(name) })));
}
