import { defineConfig } from 'vitest/config';

export default defineConfig({
  // What takes milliseconds here may take seconds on a machine that is busy with more than the tests.
  test: { include: ['sandbox/**/*.spec.ts'], environment: 'node', testTimeout: 30_000, hookTimeout: 30_000 },
});
