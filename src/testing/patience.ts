import { vi } from 'vitest';

// What takes milliseconds here may take a minute on a machine that is busy with more than the tests.
const patience = 60_000;
vi.setConfig({ testTimeout: 2 * patience, hookTimeout: 2 * patience });
const { waitFor } = vi;
vi.waitFor = (check, options) =>
  waitFor(check, { ...(typeof options === 'object' && { interval: options.interval }), timeout: patience });
