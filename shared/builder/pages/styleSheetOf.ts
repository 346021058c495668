import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

const listOf = (value: Json | undefined): Json[] => (Array.isArray(value) ? value : [])

function selectorOf(selector: Json): string {
  if (typeof selector === 'string') return /^[#.]/.test(selector) ? selector : `.${selector}`
  const { name, type } = jsonObject(selector)
  return `${type === 2 ? '#' : '.'}${jsonText(name)}`
}

function ruleText(rule: Json): string {
  const { selectors, selectorsAdd, state, style, important, singleAtRule } = jsonObject(rule)
  const own = listOf(selectors).map(selectorOf).join('')
  const names = [own && own + (jsonText(state) && `:${jsonText(state)}`), jsonText(selectorsAdd)].filter(Boolean)
  const end = important === true ? ' !important' : ''
  const declarations = Object.entries(jsonObject(style)).flatMap(([name, value]) =>
    name.startsWith('__') ? [] : [value ?? ''].flat().map((one) => `${name}:${jsonText(one)}${end};`),
  )
  if (declarations.length === 0) return ''
  if (singleAtRule) return declarations.join('')
  return names.length > 0 ? `${names.join(', ')}{${declarations.join('')}}` : ''
}

/** Up to which width a rule holds: what holds for small screens stands last. */
const reachOf = (atRule: string) => Number(/max-width:\s*([\d.]+)/.exec(atRule)?.[1] ?? Infinity)

/** The rules of a builder, as they are stored, written as a style sheet. */
export function styleSheetOf(rules: Json[]): string {
  const groups = new Map<string, string[]>()
  for (const rule of rules) {
    const { atRuleType, mediaText, singleAtRule } = jsonObject(rule)
    const atRule = atRuleType ? `@${jsonText(atRuleType)} ${jsonText(mediaText)}`.trim() : ''
    const text = ruleText(rule)
    if (!text) continue
    // Each of these is a block of its own, such as those of typefaces.
    const key = singleAtRule ? `${atRule} ${groups.size}` : atRule
    groups.set(key, [...(groups.get(key) ?? []), singleAtRule ? `${atRule}{${text}}` : text])
  }
  return [...groups]
    .toSorted(([one], [other]) => (one === '' ? -1 : other === '' ? 1 : reachOf(other) - reachOf(one) || 0))
    .map(([atRule, texts]) => (atRule && !texts[0]?.startsWith('@') ? `${atRule}{${texts.join('')}}` : texts.join('')))
    .join('\n')
}
