import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    silent: 'passed-only',
    // A test that needs a page says so in its first line: `// @vitest-environment happy-dom`.
    include: ['{src,local}/**/*.test.{ts,tsx}'],
    setupFiles: 'scripts/test-setup.ts',
    testTimeout: 60_000,
    restoreMocks: true,
  },
});
