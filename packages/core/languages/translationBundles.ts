import { translations } from '~/packages/core/translations'

/**
 * Texts of one language and namespace, by key: `{ groups: { add: 'Gruppe hinzufügen' } }`. Where `groups` is a text as well, that one
 * stands in the group without a name.
 */
export type TranslationBundle = { [name: string]: string | TranslationBundle }

/** Adds texts to those that the language has. What comes later wins, key by key. */
export const registerTranslationBundle = translations.addBundle

/**
 * The same texts from a table whose keys are written whole: `'groups.add'`. `ofModules` are such tables in files of their
 * own, where all modules add to one namespace.
 */
export function nestTexts(
  table: Record<string, string>,
  ofModules: Record<string, Record<string, string>> = {},
): TranslationBundle {
  const bundle: TranslationBundle = {}
  for (const [key, text] of [table, ...Object.values(ofModules)].flatMap((texts) => Object.entries(texts))) {
    const path = key.split('.')
    const last = path.pop() ?? key
    let group = bundle
    for (const name of path) {
      const next = group[name]
      group = typeof next === 'object' ? next : (group[name] = next === undefined ? {} : { '': next })
    }
    const below = group[last]
    if (typeof below === 'object') below[''] = text
    else group[last] = text
  }
  return bundle
}
