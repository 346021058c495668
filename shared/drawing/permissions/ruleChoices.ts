import { isObject } from '~/packages/db/isObject'
import type { PermissionMap } from './atomicPermission'
import {
  parseReplacementSource,
  type ReplacementMode,
  type ReplacementSource,
  textsIn,
  toReplacementSource,
} from '~/packages/core/templates/rules/replacementSource'
import type { ContentType } from '~/packages/core/templates/rules/textRules'

/** All that a rule can say of the words of a text. */
const limits = ['dictionary', 'character_number', 'numeric', 'email', 'date', 'currencies', 'source'] as const

const noLimit: PermissionMap = Object.fromEntries(limits.map((limit) => [limit, undefined]))

/** The rules of a text for another kind of words. The former kind is gone; what was set of the new one before stays. */
export function textLimitPatch(type: ContentType, entry: PermissionMap, present: string | undefined): PermissionMap {
  switch (type) {
    case 'specific-text': {
      const known = isObject(entry.dictionary) ? textsIn(entry.dictionary.list) : []
      const first = present?.trim()
      return { ...noLimit, dictionary: { list: known.length > 0 ? known : first ? [first] : [] } }
    }
    case 'email-only':
      return { ...noLimit, email: true }
    case 'specify-dates':
      return { ...noLimit, date: entry.date ?? {} }
    case 'price-range':
      return { ...noLimit, currencies: entry.currencies ?? {} }
    case 'numeric-content':
      return { ...noLimit, numeric: entry.numeric ?? {} }
    case 'limited-characters':
      return { ...noLimit, character_number: entry.character_number ?? {} }
    case 'brand-asset':
      return { ...noLimit, source: entry.source ?? { library_folder: [] } }
    default:
      return noLimit
  }
}

const order: ReplacementMode[] = ['any', 'specific', 'brand-assets']

/**
 * Another source of pictures on or off; the last one stays on. "any" makes the others needless, so it stands alone. A new
 * source begins with the picture that is shown, or with every folder.
 */
export function toggledSource(
  { sources, folders, list }: ReplacementSource,
  source: ReplacementMode,
  shown: string | undefined,
): ReplacementSource {
  const isOn = sources.includes(source)
  if (isOn && sources.length === 1) return { mode: source, sources, folders, list }
  const others = sources.filter((other) => other !== source && (isOn || (other === 'any') === (source === 'any')))
  const next = order.filter((each) => others.includes(each) || (each === source && !isOn))
  return {
    mode: next[0] ?? 'any',
    sources: next,
    list: next.includes('specific') && list.length === 0 && shown ? [shown] : list,
    folders: next.includes('brand-assets') && folders.length === 0 ? ['all'] : folders,
  }
}

export const sourcesIn = (entry: PermissionMap): ReplacementSource => parseReplacementSource(entry.source)
export const sourceRule = (source: ReplacementSource) => toReplacementSource(source)

type Folder = { id: string; parent_id: string | null }

function isWithin(folders: Folder[], id: string, above: string): boolean {
  for (let place = folders.find((one) => one.id === id); place;) {
    const { parent_id } = place
    if (parent_id === above) return true
    place = folders.find((one) => one.id === parent_id)
  }
  return false
}

/** A folder holds what lies below it, so that none is chosen beside one around it. */
export function toggledFolder(chosen: string[], id: string, folders: Folder[]): string[] {
  if (id === 'all') return chosen.includes('all') ? [] : ['all']
  if (chosen.includes(id)) return chosen.filter((one) => one !== id)
  const isRelated = (one: string) => isWithin(folders, one, id) || isWithin(folders, id, one)
  return [...chosen.filter((one) => one !== 'all' && !isRelated(one)), id]
}

/** Whether something in a folder counts as being in one of the chosen ones. */
export const isInFolders = (folders: Folder[], id: string | null, chosen: string[]): boolean =>
  chosen.includes('all') || (!!id && chosen.some((one) => one === id || isWithin(folders, id, one)))
