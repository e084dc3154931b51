import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    // A test that needs a page says so in its first line: `// @vitest-environment happy-dom`.
    silent: 'passed-only',
    include: ['{src,local}/**/*.test.{ts,tsx}'],
    testTimeout: 60_000,
    restoreMocks: true,
  },
});
