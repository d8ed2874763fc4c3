import { cp } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'

const folder = (name: string) => fileURLToPath(new URL(name, import.meta.url))

/** Pictures are chosen by name while the application runs, so they keep their names. */
const assets: Plugin = {
  name: 'assets',
  apply: 'build',
  writeBundle: ({ dir }) =>
    cp(folder('assets'), `${dir}/assets`, {
      recursive: true,
      filter: (file) => !/[\\/]assets[\\/](languages|images[\\/](source|render.mjs))$/.test(file),
    }),
}

export default defineConfig(({ mode }) => ({
  base: './',
  plugins: [vue({ template: { transformAssetUrls } }), quasar(), assets],
  resolve: {
    // Quasar's SVG icon set asks for @quasar/extras (36 MB); @mdi/js holds the same icons.
    alias: { '@quasar/extras/mdi-v7': '@mdi/js', '@api': folder('api'), '@': folder('app') },
  },
  build: {
    // The last web views of Android 5 and iOS 15.
    target: ['chrome95', 'safari15.6'],
    rolldownOptions: {
      // Widgets that no screen shows yet are tried on a page of the tests.
      input: mode === 'test' ? ['index.html', 'tests/pages/index.html'] : 'index.html',
      // The login page comes with the first file on purpose.
      checks: { ineffectiveDynamicImport: false },
    },
  },
  test: {
    environment: 'happy-dom',
    include: ['{api,app,sandbox}/**/*.test.ts'],
    env: { TZ: 'America/Mexico_City' },
  },
}))
