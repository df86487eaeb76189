import { Capacitor } from '@capacitor/core';

import { nativePlugin, pluginIfThere } from './native-plugin';

interface Lamp {
  shine(): Promise<void>;
}

it('can be awaited, and refuses what this device lacks', async () => {
  const lamp = await nativePlugin<Lamp>('Lamp')();
  await expect(lamp.shine()).rejects.toThrow('not implemented');
});

it('comes only where the shell has it', async () => {
  const fan = pluginIfThere('Fan');
  expect(await fan()).toBeUndefined();
  Object.assign(Capacitor, { PluginHeaders: [{ name: 'Fan', methods: [] }] });
  expect(await fan()).toBeDefined();
});
