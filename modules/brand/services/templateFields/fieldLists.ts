import { matchProfileColumn } from './profileColumns'
import { isChoice, isFile, type TemplateField } from './templateField'

const isOfOlderTemplate = ({ _legacyOriginalText: text, _legacyPlaceholderId: id }: TemplateField) =>
  Boolean(text !== undefined || id)
const isOfBrand = ({ key }: TemplateField) => key.startsWith('brand_')

/**
 * The fields that people are asked for: those that stand for something that the workspace has named, or all of them where a
 * template ties none to anything.
 */
export function filterVisibleFields(fields: TemplateField[], linkedOnly = false): TemplateField[] {
  const isMeant = (field: TemplateField) => field.isLinked === true || isOfOlderTemplate(field)
  if (linkedOnly) {
    const hasColors = fields.some((field) => field.type === 'color' && !isOfBrand(field) && isMeant(field))
    return fields.filter((field) => (isOfBrand(field) ? hasColors : isChoice(field) || isMeant(field)))
  }
  if (!fields.some(({ isLinked }) => isLinked === true)) return fields
  return fields.filter((field) => isChoice(field) || isOfOlderTemplate(field) || field.isLinked !== false)
}

const folded = (text: string) => text.trim().toLowerCase().replaceAll(/\s+/g, ' ')

function usualKey(field: TemplateField): string {
  const { type, label, defaultValue } = field
  const column = matchProfileColumn(field)
  if (column) return `profile:${column}:${folded(label)}`
  const said = type === 'color' || defaultValue === null ? '' : String(defaultValue).trim()
  return `${type}:${folded(label)} ${said}`
}

type Options = {
  /** Pieces of texts and what is bound to the brand also become one. */
  foldSpecialValuePaths?: boolean
  /** By what else fields are known to ask for the same. */
  keyOf?: (field: TemplateField) => string | undefined
}

/** What can only be chosen, or has to be a number, is another question than the same words without such a rule. */
function ruleOf({ type, options, words }: TemplateField): string {
  if (type !== 'text') return ''
  const isFree = !words || ['any-text', 'limited-characters'].includes(words.contentType)
  return [isFree ? '' : words.contentType, ...(options ?? []).map(({ value }) => value)].join('\n')
}

function mergeKey(field: TemplateField, { foldSpecialValuePaths, keyOf }: Options): string | undefined {
  const own = keyOf?.(field)
  if (own) return own + ruleOf(field)
  const { type, label, _serverTag, _legacyOriginalText, _assetBinding } = field
  if (type === 'toggle' || label.trim() === '' || isChoice(field)) return undefined
  if (isFile({ type }) && !_serverTag) return undefined
  if (!foldSpecialValuePaths && (_legacyOriginalText !== undefined || _assetBinding)) return undefined
  return usualKey(field) + ruleOf(field)
}

const tagsOf = ({ _serverTagAliases: aliases, _serverTag: tag }: TemplateField) => aliases ?? (tag ? [tag] : [])

/** Each question once: fields that ask for the same become one, which fills all of their places. */
export function dedupeFields(fields: TemplateField[], options: Options = {}): TemplateField[] {
  const kept: TemplateField[] = []
  const places = new Map<string, number>()
  for (const field of fields) {
    const key = mergeKey(field, options)
    const place = key === undefined ? undefined : places.get(key)
    const first = place === undefined ? undefined : kept[place]
    if (place === undefined || !first) {
      if (key !== undefined) places.set(key, kept.length)
      kept.push(field)
      continue
    }
    const tags = [...new Set([...tagsOf(first), ...tagsOf(field)])]
    kept[place] = {
      ...first,
      elementIds: [...new Set([...first.elementIds, ...field.elementIds])],
      ...(tags.length > 0 && { _serverTagAliases: tags }),
      _serverTag: first._serverTag ?? field._serverTag,
      templateCount: Math.max(first.templateCount ?? 1, field.templateCount ?? 1),
    }
  }
  return kept
}
