import { createApp } from 'vue'
import { Notify, Quasar } from 'quasar'
import iconSet from 'quasar/icon-set/svg-mdi-v7.js'
import lang from 'quasar/lang/es.js'
import 'quasar/dist/quasar.css'
import './app.css'
import { setUrlBase } from '@api/http'
import App from './App.vue'
import { edition } from './core/platform/edition'
import { guard } from './core/account/guards'
import { currentUser } from './core/account/session'
import { chosenLanguage, setLanguage } from './core/text/language'
import { guardLinks } from './core/screen/links'
import { router } from './core/screen/router'
import { API_URL } from './core/platform/settings'
// In the same file as the rest: most visits begin with it, and a logout needs it without a connection too.
import './pages/login/PagesLogin.vue'

setUrlBase(API_URL)
guard(router)
guardLinks()

const { bgColor } = edition
const config = {
  brand: bgColor ? { primary: bgColor } : {},
  // The router minds the phone's button.
  capacitor: { backButton: false, iosStatusBarPadding: true },
}
const app = createApp(App).use(Quasar, { plugins: { Notify }, lang, iconSet, config }).use(router)

// The texts load together with the first screen, so that nobody sees their keys.
const ofCountry = currentUser.country_prefix?.translate_prefix
void setLanguage(chosenLanguage() ?? ofCountry ?? 'es-mx').finally(() => app.mount('#app'))
