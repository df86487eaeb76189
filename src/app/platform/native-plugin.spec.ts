import { nativePlugin } from './native-plugin';

interface Lamp {
  shine(): Promise<void>;
}

it('can be awaited, and refuses what this device lacks', async () => {
  const lamp = await nativePlugin<Lamp>('Lamp')();
  await expect(lamp.shine()).rejects.toThrow('not implemented');
});
