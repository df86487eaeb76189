import { defineConfig } from '@playwright/test';

/** For what hangs. A busy machine may take its time over each step. */
const patience = 60_000;

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  workers: 6,
  // What passes at the second try stops nobody; the last lines of the run name it as flaky, to be mended.
  retries: 1,
  timeout: 10 * patience,
  expect: { timeout: patience, toPass: { timeout: patience } },
  reporter: [['list']],
  outputDir: 'test-results',
  use: {
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 1,
    hasTouch: true,
    locale: 'en-US',
    timezoneId: 'Asia/Ho_Chi_Minh',
    actionTimeout: patience,
    navigationTimeout: patience,
    // One of each journey would double the work of the machine.
    trace: 'on-first-retry',
    launchOptions: {
      executablePath: process.env['CHROMIUM'],
      // Over plain http this address lacks what browsers keep for https and localhost, like that of a machine nearby.
      args: ['--host-resolver-rules=MAP nearby.test 127.0.0.1'],
    },
  },
});
