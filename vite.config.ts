import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import { defineConfig } from 'vitest/config'

const folder = (name: string) => fileURLToPath(new URL(name, import.meta.url))

export default defineConfig({
  base: './',
  plugins: [vue({ template: { transformAssetUrls } }), quasar()],
  resolve: {
    // Quasar's SVG icon set asks for @quasar/extras (36 MB); @mdi/js holds the same icons.
    alias: { '@quasar/extras/mdi-v7': '@mdi/js', '@api': folder('api'), '@': folder('app') },
  },
  // The last web views of Android 5 and iOS 15.
  build: { target: ['chrome95', 'safari15.6'] },
  test: {
    environment: 'happy-dom',
    include: ['{api,app,sandbox}/**/*.test.ts'],
    env: { TZ: 'America/Mexico_City' },
  },
})
