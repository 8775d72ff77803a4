import { readFileSync } from 'node:fs'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import icons from 'unplugin-icons/vite'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vite'
import { sampleBackend } from './backend/plugin.ts'
import { chunks } from './build/chunks.ts'
import { offlineCopy } from './build/offlineCopy.ts'
import { pictures } from './build/pictures.ts'
import { rpx } from './build/rpx.ts'
import { switchedOff } from './build/switchedOff.ts'
import { vantStyles } from './build/vantStyles.ts'

const { version } = JSON.parse(readFileSync(new URL('./package.json', import.meta.url), 'utf8'))
/** A build says what is wrong, not how long it took */
const checks = { bundlerTimings: false }
const port = Number(process.env.PORT ?? 8080)

export default defineConfig({
  plugins: [
    // pictures under /static are made by a plugin; they are no files that an import could find
    vue({ template: { transformAssetUrls: false } }),
    components({ resolvers: [VantResolver({ importStyle: false })], dirs: [], dts: false }),
    icons({ compiler: 'vue3', scale: 1 }),
    pictures(),
    switchedOff(),
    chunks(),
    vantStyles(),
    offlineCopy(),
    sampleBackend(),
  ],
  define: { 'import.meta.env.VITE_APP_VERSION': JSON.stringify(version) },
  resolve: { alias: { '@': new URL('./src', import.meta.url).pathname } },
  css: { postcss: { plugins: [rpx()] } },
  worker: { format: 'es', rolldownOptions: { checks } },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm'] },
  build: {
    target: 'es2022',
    chunkSizeWarningLimit: 1000,
    // styles name pictures, too
    rolldownOptions: { external: /^\/static\//, checks },
  },
  server: { port, strictPort: true },
  // no page may frame the app: see components/web-view/guard.ts
  preview: { port, strictPort: true, headers: { 'Content-Security-Policy': "frame-ancestors 'none'" } },
})
