import type { Editor } from 'grapesjs'
import { fontFamiliesOf, fontStack } from '~/packages/core/documents/webFonts'
import { fontRules } from './siteStyles'

export type FontRole = keyof typeof fontRules

const plain = (selector: string) => selector.replace(/\s/g, '')
const ruleOf = (builder: Editor, role: FontRole) =>
  builder.Css.getRules().findLast(
    (rule) => !rule.getAtRule() && plain(rule.selectorsToString()) === plain(fontRules[role]),
  )

/** The typeface of all headings or all other text of a site; nothing where none is set. */
export function siteFont(builder: Editor, role: FontRole): string | undefined {
  const family: unknown = ruleOf(builder, role)?.getStyle()['font-family']
  return typeof family === 'string' ? fontFamiliesOf(family)?.[0] : undefined
}

/** Holds on every page at once. */
export function setSiteFont(builder: Editor, role: FontRole, family: string): void {
  const rule = ruleOf(builder, role)
  const style = { 'font-family': fontStack([family]) }
  if (rule) rule.addStyle(style)
  else builder.Css.addRules(`${fontRules[role]}{font-family:${fontStack([family])}}`)
}
