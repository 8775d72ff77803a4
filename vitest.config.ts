import { playwright } from '@vitest/browser-playwright'
import { mergeConfig } from 'vite'
import { defineConfig } from 'vitest/config'
import { launchOptions } from './build/chromium.ts'
import app from './vite.config.ts'

/** For what hangs: a busy machine is no fault of a test */
const testTimeout = 60_000

/** Unit tests stand beside the code: the app's run in Chromium with the sample back end behind them, its own in Node. */
export default mergeConfig(
  app,
  defineConfig({
    server: { strictPort: false },
    optimizeDeps: {
      // named, so that the first run doesn't find them midway and start again
      include: [
        'vue',
        'vant',
        'vant/es',
        'dompurify',
        'fflate',
        'markdown-it',
        '@noble/ciphers/aes.js',
        '@noble/hashes/sha2.js',
        '@capacitor/core',
        '@capacitor/app',
        '@capacitor/app-launcher',
        '@capacitor/browser',
        '@capacitor/clipboard',
        '@capacitor/screen-orientation',
        '@capacitor/share',
        '@capacitor/splash-screen',
        '@capacitor/status-bar',
      ],
      exclude: ['@sqlite.org/sqlite-wasm'],
    },
    test: {
      // more are no faster, and gestures need a browser with time for them
      maxWorkers: '50%',
      projects: [
        {
          extends: true,
          test: {
            name: 'app',
            testTimeout,
            include: ['src/**/*.test.ts'],
            browser: {
              enabled: true,
              headless: true,
              screenshotFailures: false,
              provider: playwright({ launchOptions }),
              instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
            },
          },
        },
        { test: { name: 'backend', testTimeout, include: ['backend/**/*.test.ts'] } },
      ],
    },
  }),
)
