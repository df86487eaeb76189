import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    include: ['sandbox/**/*.spec.ts'],
    environment: 'node',
    setupFiles: ['src/testing/patience.ts'],
    expect: { poll: { timeout: 60_000 } },
  },
});
