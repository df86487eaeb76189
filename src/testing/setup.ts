import 'fake-indexeddb/auto';

// Tests over the live database take seconds where the machine has more to do.
vi.setConfig({ testTimeout: 20_000, hookTimeout: 20_000 });
