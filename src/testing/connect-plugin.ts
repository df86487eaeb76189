import { Capacitor } from '@capacitor/core';

/**
 * A phone's shell that has this plugin, until the test's mocks are restored. It stands in Capacitor's
 * own door, so it doesn't matter what was loaded or registered before.
 */
export function connectPlugin<T extends object>(name: string, plugin: T): T {
  const { isPluginAvailable, registerPlugin } = Capacitor;
  vi.spyOn(Capacitor, 'isPluginAvailable').mockImplementation((asked) => asked === name || isPluginAvailable(asked));
  vi.spyOn(Capacitor, 'registerPlugin').mockImplementation((asked: string) =>
    asked === name ? plugin : registerPlugin(asked),
  );
  return plugin;
}
