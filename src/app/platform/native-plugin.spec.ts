import { connectPlugin } from '../../testing/connect-plugin';
import { nativePlugin, pluginIfThere } from './native-plugin';

interface Lamp {
  shine(): Promise<void>;
}

it('a plugin can be awaited, and refuses what this device lacks', async () => {
  const lamp = await nativePlugin<Lamp>('Lamp')();
  await expect(lamp.shine()).rejects.toThrow('not implemented');
});

it('a plugin that a shell may lack comes only where there is one', async () => {
  const fan = pluginIfThere<Lamp>('Fan');
  expect(await fan()).toBeUndefined();
  const { shine } = connectPlugin('Fan', { shine: vi.fn() });
  await (await fan())?.shine();
  expect(shine).toHaveBeenCalledOnce();
});
