import { createApp, h, type Component } from 'vue'
import { Notify, Quasar } from 'quasar'
import iconSet from 'quasar/icon-set/svg-mdi-v7.js'
import lang from 'quasar/lang/es.js'
import 'quasar/dist/quasar.css'
import '@/app.css'
import OpenDialogs from '@/components/page/OpenDialogs.vue'
import { setLanguage } from '@/core/text/language'

const pages = import.meta.glob<Component>('./*.vue', { import: 'default' })

/** Widgets whose screens are not reached by a walk, each on a page of its own: tests/pages/?Table */
const [name] = new URLSearchParams(location.search).keys()
const page = await pages[`./${name}.vue`]!()
await setLanguage('es-mx')
createApp({ render: () => [h(page), h(OpenDialogs)] })
  .use(Quasar, { plugins: { Notify }, lang, iconSet })
  .mount('#app')
