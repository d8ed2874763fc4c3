import { readdirSync } from 'node:fs'
import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import ts from 'typescript-eslint'

const packed = {
  selector: 'SpreadElement > ObjectExpression',
  message: 'Write the fields out: a misspelt one within ...{} compiles.',
}

/** Refuses what fits the pattern at the top of a file as well as in an `import()` further down. */
function border(folder, pattern, message) {
  const later = `ImportExpression[source.value=/${pattern.replaceAll('/', '\\x2F')}/]`
  return {
    files: [`${folder}/**`],
    rules: {
      'no-restricted-imports': ['error', { patterns: [{ regex: pattern, message }] }],
      'no-restricted-syntax': ['error', packed, { selector: later, message }],
    },
  }
}
/** Start of an import that leads into the application or, from inside it, to one of its folders. */
const app = '^(@/|(\\.\\./)+(app/)?)'

const areas = readdirSync(new URL('app/pages', import.meta.url))
const betweenAreas = areas.map((area) => {
  const others = areas.filter((other) => other !== area).join('|')
  const insides = `${app}(pages/)?(${others})/(?!index$)`
  return border(`app/pages/${area}`, insides, 'Another area is used only through its index.ts.')
})

const downwards = 'Within core, imports run from account to screen, text and platform.'
const core = `(${app}core|\\.\\.)/`
const layers = [
  border('app/core/platform', `${app}(components|pages)/|${core}(text|screen|account)/`, downwards),
  border('app/core/text', `${app}(components|pages)/|${core}(screen|account)/`, downwards),
  border('app/core/screen', `${app}(components|pages)/|${core}account/`, downwards),
]

export default defineConfig(
  globalIgnores(['dist/', 'test-results/', '.sandbox/']),
  ts.configs.recommended,
  vue.configs['flat/strongly-recommended'],
  vue.configs['no-layout-rules'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    files: ['**/*.{ts,vue}'],
    languageOptions: { parserOptions: { projectService: true, extraFileExtensions: ['.vue'] } },
    // Else success is told, or a test ends, before the answer is there.
    rules: { '@typescript-eslint/no-floating-promises': 'error' },
  },
  {
    rules: {
      eqeqeq: ['error', 'smart'],
      'no-restricted-syntax': ['error', packed],
      '@typescript-eslint/no-unused-vars': ['error', { varsIgnorePattern: '^_', argsIgnorePattern: '^_' }],
      'vue/no-v-html': 'error',
      // Pages are called after their states, and an optional property says so in its type.
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
    },
  },
  border('api', '^(@/|(\\.\\./)+(app|sandbox)/)', 'The server interface knows nothing of its users.'),
  border('app/{rules,tables}', `${app}(core|components|pages)/`, 'Rules and tables know no screen.'),
  border('app/components', `${app}pages/`, 'What the pages share does not know them.'),
  border('app/core/account', `${app}(components|pages)/`, 'What the screens are made with does not know them.'),
  ...layers,
  betweenAreas,
  border('sandbox', '^(@/|(\\.\\./)+app/)(?!tables/)', 'The sandbox shares only tables with the application it tests.'),
)
