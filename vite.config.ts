import { cp } from 'node:fs/promises'
import { relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import type { Plugin, Rolldown } from 'vite'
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

/** Whoever is logged in needs more than the login page: that is on its way before any script asks for it. */
const preload: Plugin = {
  name: 'preload',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(html, { path, bundle = {} }) {
      if (path !== '/index.html') return
      const files = Object.keys(bundle).filter((file) => /assets\/(visitor|work)-/.test(file))
      const source = `try {
  if (localStorage.getItem('tornavo$accessTokenId'))
    for (const href of ${JSON.stringify(files)}) {
      const kind = href.endsWith('.css') ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' }
      document.head.append(Object.assign(document.createElement('link'), kind, { crossOrigin: '', href }))
    }
} catch {}`
      // A file of its own: a Content-Security-Policy forbids scripts within the page.
      const context = this as Rolldown.PluginContext
      const script = context.getFileName(context.emitFile({ type: 'asset', name: 'preload.js', source }))
      return html.replace('<script', `<script async src="./${script}"></script>\n    $&`)
    },
  },
}

/** Finds files by their path within this folder, whose own path may hold the same names. */
const within = (path: RegExp) => (id: string) => path.test(relative(folder('.'), id))

/**
 * What is always needed together travels in one file, with all that it needs beside the files before it: the login page,
 * the other pages without a login with what every screen is made of, and the frame with the first screen in it.
 */
const travelTogether: Rolldown.CodeSplittingGroup[] = [
  // The entry itself stays apart: the tests' page has its own.
  { name: 'start', tags: ['$initial'], test: within(/node_modules|^(api|app)[\\/](?!main\.ts)/), priority: 20 },
  { name: 'visitor', test: within(/^app[\\/](pages[\\/](signup|forgotpass)|core[\\/]screen)[\\/]/), priority: 10 },
  { name: 'work', test: /MainFrame\.vue|ServicesList\.vue|arrival\.ts/ },
]

export default defineConfig(({ mode }) => ({
  base: './',
  plugins: [vue({ template: { transformAssetUrls } }), quasar(), assets, preload],
  resolve: {
    alias: [
      // Quasar's SVG icon set asks for @quasar/extras (36 MB); @mdi/js holds the same icons.
      { find: '@quasar/extras/mdi-v7', replacement: '@mdi/js' },
      // What packs the workbooks.
      { find: /^fflate$/, replacement: folder('app/core/text/zip.ts') },
      { find: '@api', replacement: folder('api') },
      { find: '@', replacement: folder('app') },
    ],
  },
  build: {
    // The last web views of Android 5 and iOS 15.
    target: ['chrome95', 'safari15.6'],
    rolldownOptions: {
      // Widgets that no screen shows yet are tried on a page of the tests.
      input: mode === 'test' ? ['index.html', 'tests/pages/index.html'] : 'index.html',
      output: { codeSplitting: { groups: travelTogether } },
      // The login page comes with the first file on purpose.
      checks: { ineffectiveDynamicImport: false },
    },
  },
  test: {
    environment: 'happy-dom',
    include: ['{api,app,sandbox}/**/*.test.ts'],
    env: { TZ: 'America/Mexico_City' },
    // The types, the style and the build are checked at the same time.
    testTimeout: 30_000,
  },
}))
