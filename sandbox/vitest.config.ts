import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: { include: ['sandbox/**/*.spec.ts'], environment: 'node', testTimeout: 20_000 },
});
