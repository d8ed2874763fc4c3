import { onScopeDispose, watch } from 'vue'

/** The same rules for formatted text alone. What acts on a whole page, such as its size or its fonts, is left out. */
const confined = (rules: CSSRuleList): string =>
  [...rules]
    .map((rule) => {
      if (rule instanceof CSSStyleRule) {
        rule.style.removeProperty('position')
        return `.formatted :is(${rule.selectorText}) { ${rule.style.cssText} }`
      }
      return rule instanceof CSSMediaRule ? `@media ${rule.conditionText} { ${confined(rule.cssRules)} }` : ''
    })
    .join('\n')

/** Applies the style sheets that formatted text brings along to elements of the class "formatted", and to nothing else. */
export function useOwnStyles(styles: () => string) {
  // No Content-Security-Policy forbids rules that join a style sheet of the application.
  const sheet = document.styleSheets[0]!
  let own: CSSRule | undefined
  function apply(media: string, css: string) {
    own = sheet.cssRules[sheet.insertRule(`@media ${media} { ${css} }`, sheet.cssRules.length)]
    return own as CSSMediaRule
  }
  function drop() {
    const at = [...sheet.cssRules].indexOf(own!)
    if (at >= 0) sheet.deleteRule(at)
  }
  watch(
    styles,
    (css) => {
      drop()
      if (!css) return
      try {
        const rules = confined(apply('not all', css).cssRules)
        drop()
        apply('all', rules)
      } catch (error) {
        console.error('The styles of a text cannot be read:', error)
      }
    },
    { immediate: true },
  )
  onScopeDispose(drop)
}
