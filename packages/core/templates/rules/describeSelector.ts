/*
 * Puts a rule's selector into words, such as "All title texts", by joining a phrase for each
 * condition it sets. Without a translator the words are English, which is how
 * `applyPermissionProfile` labels its diffs; a caller may pass another one to address a reader.
 */
import { fillPlaceholders } from '~/packages/core/languages/fillPlaceholders'
import { type Text, text } from '~/packages/core/text'
import type { RuleSelector } from './profileBody'

/** Several elements of a kind. */
export const kindPlurals: Record<string, Text | undefined> = {
  text: text('rules:plurals.text', 'texts'),
  image: text('rules:plurals.image', 'images'),
  logo: text('rules:plurals.logo', 'logos'),
  icon: text('rules:plurals.icon', 'icons'),
  video: text('rules:plurals.video', 'videos'),
  shape: text('rules:plurals.shape', 'shapes'),
  qrCode: text('rules:plurals.qrCode', 'QR codes'),
  table: text('rules:plurals.table', 'tables'),
  chart: text('rules:plurals.chart', 'charts'),
  group: text('rules:plurals.group', 'groups'),
}

type Translate = (key: string, english: string, values?: { [name: string]: string }) => string

/** As what is stored, which no reader's language changes. */
export const inEnglish: Translate = (_key, english, values = {}) => fillPlaceholders(english, values)

export function pluralOf(tag: string, t: Translate = inEnglish): string {
  const known = kindPlurals[tag]
  // A tag that is not listed just gets an "s", whatever the language: "badge" becomes "badges".
  return known ? t(known.key, known.english) : `${tag}s`
}

/** For which elements a rule is, in words: "All texts". */
export function describeSelector(selector: RuleSelector, t: Translate = inEnglish): string {
  const { byTag, byName, byContentMatch } = selector
  const role = selector.byRole?.trim()
  const kinds = byTag ? pluralOf(byTag, t) : ''
  // At most one of the first three applies, depending on whether kind and role are set. The tag
  // "text" with the content pattern "sale" gives "All texts whose content matches /sale/"; a role
  // of mere spaces counts as none.
  const parts = [
    kinds && role && t('rules:selector.roleAndKind', 'All {{role}} {{kinds}}', { role, kinds }),
    kinds && !role && t('rules:selector.kind', 'All {{kinds}}', { kinds }),
    !kinds && role && t('rules:selector.role', 'All {{role}} elements', { role }),
    byName && t('rules:selector.name', 'layers named "{{name}}"', { name: byName }),
    byContentMatch && t('rules:selector.content', 'whose content matches /{{pattern}}/', { pattern: byContentMatch }),
  ]
  return parts.filter(Boolean).join(' ') || t('rules:selector.all', 'Every element')
}
