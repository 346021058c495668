/*
 * Puts a rule profile into words, either as one short line or as a full list of lines. Both forms
 * name keys through `labelOfKey` and take a translating function that defaults to English. The
 * short line keeps only what is denied for the project and which elements are locked or opened,
 * and it cuts long lists. The full list shows the values that are set in the three maps, then what
 * each element rule prevents and allows.
 */
import { colon } from '~/packages/core/languages/colon'
import { comma } from '~/packages/core/languages/comma'
import { describeSelector, inEnglish, pluralOf } from '~/packages/core/templates/rules/describeSelector'
import type { ProfileBody, RuleMap } from '~/packages/core/templates/rules/profileBody'
import type { Text } from '~/packages/core/text'
import { designRules, elementKinds, operationRules } from '~/packages/core/templates/rules/permissionCatalogue'

type Translate = typeof inEnglish

/**
 * Typed more loosely than the catalogues, so that any string can be looked up and a miss has to be
 * handled as `undefined`.
 */
const rulesOfDesign: Record<string, { label: Text } | undefined> = designRules
const rulesOfElements: Record<string, { label: Text } | undefined> = operationRules
const kinds: Record<string, Text | undefined> = elementKinds

/** Whether anything is decided by such a key. */
export const isKnownKey = (key: string): boolean => {
  // Only the first part is the kind; the rest is joined again, so an operation may itself contain
  // an underscore. `text_editContent` becomes `text` and `editContent`.
  const [kind = '', ...operation] = key.split('_')
  return key in designRules || key in operationRules || (kind in elementKinds && operation.join('_') in operationRules)
}

/** What a key decides, in words: "Share", "Text: Place". */
export function labelOfKey(key: string, t: Translate = inEnglish): string {
  // The whole key is tried before it is split, so a key with a label of its own is never read as
  // kind and operation.
  const known = rulesOfDesign[key] ?? rulesOfElements[key]
  if (known) return t(known.label.key, known.label.english)
  const [kind = '', ...rest] = key.split('_')
  const [named, operation] = [kinds[kind], rulesOfElements[rest.join('_')]]
  if (named && operation)
    return `${t(named.key, named.english)}${colon()}${t(operation.label.key, operation.label.english)}`
  if (key === 'locked') return t('rules:locked.title', 'Nothing else')
  // Last resort for a key that no catalogue has: `some_new_key` reads "some new key".
  return key.replaceAll('_', ' ')
}

const capital = (words: string) => words.charAt(0).toUpperCase() + words.slice(1)
const keysWith = (rules: RuleMap, value: string) => Object.keys(rules).filter((key) => rules[key] === value)

/**
 * With a limit of 3, three names stand in full, and a fourth is replaced by the ellipsis.
 */
function shortList(names: string[], most: number): string {
  return names.slice(0, most).join(comma()) + (names.length > most ? ', …' : '')
}

/** A profile in one line: "Prevents Share · Locks Texts". */
export function summarizeProfile(body: ProfileBody, t: Translate = inEnglish): string {
  const denied = keysWith(body.projectPerms, 'deny').map((key) => labelOfKey(key, t))
  // A tag goes before a role. A rule with neither gets no name and is dropped in `namesOf`, which
  // also merges rules of the same name.
  const nameOf = ({ selector: { byTag, byRole } }: ProfileBody['elementRules'][number]) =>
    byTag ? capital(pluralOf(byTag, t)) : byRole && t('rules:summary.role', '{{role}} elements', { role: byRole })
  // One denied permission is enough to make a rule a lock, even if it allows other things; the
  // remaining rules count as opening.
  const locks = body.elementRules.filter(({ permissions }) => keysWith(permissions, 'deny').length > 0)
  const opens = body.elementRules.filter((rule) => !locks.includes(rule))
  const namesOf = (rules: typeof locks) => [...new Set(rules.flatMap((rule) => nameOf(rule) || []))]
  const [locked, opened] = [namesOf(locks), namesOf(opens)]
  // Parts that do not apply are falsy and filtered out below. The bare number of rules appears
  // only when none of them could be named, so five rules without tag or role give "5 element
  // rules".
  const parts = [
    denied.length > 0 && t('rules:summary.prevents', 'Prevents {{names}}', { names: shortList(denied, 2) }),
    locked.length > 0 && t('rules:summary.locks', 'Locks {{names}}', { names: shortList(locked, 3) }),
    // What only allows something locks nothing.
    opened.length > 0 && t('rules:summary.opens', 'Opens {{names}}', { names: shortList(opened, 3) }),
    body.elementRules.length > 0 &&
      locked.length + opened.length === 0 &&
      t('rules:summary.rules', '{{number}} element rules', { number: String(body.elementRules.length) }),
  ]
  return parts.filter(Boolean).join(' · ') || t('rules:summary.none', 'No effect')
}

/** All that a profile says, line by line. */
export function describeProfileLines(body: ProfileBody, t: Translate = inEnglish): string[] {
  const maps = [body.projectPerms, body.defaultElementPerms, body.pagePerms]
  // Inherited values are left out, as they decide nothing here. Other values are printed as they
  // are stored.
  const single = maps.flatMap((rules) =>
    Object.entries(rules)
      .filter(([, value]) => value !== 'inherit')
      .map(([key, value]) => `${labelOfKey(key, t)}${colon()}${String(value)}`),
  )
  // A rule that both denies and allows gives two lines, the denials first; one that does neither
  // gives none.
  const rules = body.elementRules.flatMap(({ selector, permissions }) => {
    const labels = (value: string) => keysWith(permissions, value).map((key) => labelOfKey(key, t))
    const words = { elements: describeSelector(selector, t) }
    const [denied, allowed] = [labels('deny').join(comma()), labels('allow').join(comma())]
    return [
      ...(denied ? [t('rules:lines.prevent', '{{elements}}: prevent {{names}}', { ...words, names: denied })] : []),
      ...(allowed ? [t('rules:lines.allow', '{{elements}}: allow {{names}}', { ...words, names: allowed })] : []),
    ]
  })
  return [...single, ...rules]
}
