import type { Json } from '~/packages/db/database.types'
import { baseStyles } from './siteStyles'
import type { Website } from './website'

const ofBody = /(^|[\s,}*/])(body|html|\*)\s*[,{]/
const isOfBody = (rule: Json) => /"selectorsAdd":"(body|html|\*)/.test(JSON.stringify(rule))

/** The base in the form in which the builder keeps rules. */
const baseRules = (): Json[] =>
  [...baseStyles.matchAll(/^([^{\n]+)\{([^}]*)\}$/gm)].map(([, selector = '', rules = '']) => ({
    selectors: [],
    selectorsAdd: selector,
    style: Object.fromEntries(
      rules.split(';').map((rule) => {
        const at = rule.indexOf(':')
        return [rule.slice(0, at), rule.slice(at + 1)]
      }),
    ),
  }))

/** Sites that once began without any style sheet get the usual one below their own rules. */
export function withBase(site: Website): Website {
  const { styles } = site
  if (typeof styles === 'string') return ofBody.test(styles) ? site : { ...site, styles: `${baseStyles}\n${styles}` }
  return styles.some(isOfBody) ? site : { ...site, styles: [...baseRules(), ...styles] }
}
