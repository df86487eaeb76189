import { Capacitor } from '@capacitor/core';

/**
 * Gives the phone's shell this plugin until the test's mocks are restored. It replaces Capacitor's own functions, so it
 * doesn't matter what was loaded or registered before.
 */
export function connectPlugin<T extends object>(name: string, plugin: T): T {
  const { isPluginAvailable, registerPlugin } = Capacitor;
  vi.spyOn(Capacitor, 'isPluginAvailable').mockImplementation((asked) => asked === name || isPluginAvailable(asked));
  vi.spyOn(Capacitor, 'registerPlugin').mockImplementation((asked: string) =>
    asked === name ? plugin : registerPlugin(asked),
  );
  return plugin;
}
