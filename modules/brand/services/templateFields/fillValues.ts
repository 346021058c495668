import type { StyledSegment } from '~/packages/core/storefront/shop'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { elementsById, type TemplatePages } from './olderPlaceholders'
import { type FieldValues, isChoice, type TemplateField, type TemplateFillValues } from './templateField'

export type TextReplacement = { originalText: string; value: string | null | undefined }
export type TextChange = { start: number; end: number; by: string }

/** Where the pieces of a text stand. The longest one counts where two begin, and what comes in is not looked through again. */
export function legacyRunChanges(text: string, replacements: TextReplacement[]): TextChange[] {
  const runs = replacements
    .filter(({ originalText, value }) => originalText !== '' && value !== null && value !== undefined)
    .toSorted((one, other) => other.originalText.length - one.originalText.length)
  const changes: TextChange[] = []
  for (let at = 0; at < text.length && runs.length > 0;) {
    const found = runs.find(({ originalText }) => text.startsWith(originalText, at))
    if (found) changes.push({ start: at, end: at + found.originalText.length, by: found.value ?? '' })
    at += found ? found.originalText.length : 1
  }
  return changes
}

export function replaceLegacyRuns(text: string, replacements: TextReplacement[]): string {
  let [written, from] = ['', 0]
  for (const { start, end, by } of legacyRunChanges(text, replacements)) {
    written += text.slice(from, start) + by
    from = end
  }
  return written + text.slice(from)
}

const propertyFor: { [type in TemplateField['type']]?: string } = {
  text: 'text',
  image: 'imageSrc',
  logo: 'imageSrc',
  video: 'videoSrc',
  color: 'fill',
}

const isLocked = ({ permissions }: TemplateField) => permissions?.editable === false
const isPiece = ({ type, _legacyOriginalText: text }: TemplateField) => type === 'text' && text !== undefined
/** What comes from the brand comes whole. */
const isWhole = (field: TemplateField) =>
  field._assetBinding !== undefined && !isPiece(field) && !field._isInlineMergeTag

function withinLimit({ type, permissions, validation }: TemplateField, value: string): string {
  const most = permissions?.maxLength || validation?.maxLength || 0
  return type === 'text' && most > 0 ? value.slice(0, most) : value
}

type Elements = Map<string, CanvasElement>

/** An element that shows the value already stays as it is. */
function shows(field: TemplateField, id: string, property: string, value: string, elements: Elements): boolean {
  const element = elements.get(id)
  if (!element) return value === field.defaultValue
  const present = { text: element.text, imageSrc: element.imageSrc, fill: element.fill }
  return (property === 'text' || property === 'imageSrc' || property === 'fill') && present[property] === value
}

const entryFor = (property: string, value: string, type: TemplateField['type']): { [field: string]: string } => ({
  [property]: value,
  ...(type === 'image' && property === 'imageSrc' && { imageObjectFit: 'cover' }),
})

type Pieces = { replacements: TextReplacement[]; segments?: StyledSegment[] }

/** Texts of which only pieces are filled in. What looks different within one keeps its look. */
export function legacyTextReplacements(
  fields: TemplateField[],
  values: FieldValues,
  pages: TemplatePages,
): TemplateFillValues['elementPlaceholders'] {
  const elements = elementsById(pages)
  const found = new Map<string, Pieces>()
  for (const field of fields) {
    const [id] = field.elementIds
    const value = values[field.key]
    if (!isPiece(field) || isLocked(field) || !id) continue
    if (value === undefined || value === '' || value === field.defaultValue) continue
    const known: Pieces = found.get(id) ?? { replacements: [], segments: field._styledSegments }
    known.replacements.push({ originalText: field._legacyOriginalText!, value: withinLimit(field, String(value)) })
    found.set(id, known)
  }
  return Object.fromEntries(
    [...found].flatMap(
      ([id, { replacements, segments = [] }]): [string, { [field: string]: string | StyledSegment[] }][] => {
        if (segments.length > 0) {
          const styledSegments = segments.map(({ index, text }) => ({
            index,
            text: replaceLegacyRuns(text, replacements),
          }))
          const isChanged = styledSegments.some(({ text }, place) => text !== segments[place]?.text)
          return isChanged ? [[id, { styledSegments }]] : []
        }
        const before = elements.get(id)?.text ?? ''
        const text = replaceLegacyRuns(before, replacements)
        return text === before ? [] : [[id, { text }]]
      },
    ),
  )
}

/** What replaces all that an element holds, however long it is. */
export function inlineFieldValues(
  fields: TemplateField[],
  values: FieldValues,
): TemplateFillValues['elementPlaceholders'] {
  return Object.fromEntries(
    fields.flatMap((field) => {
      const value = values[field.key]
      if (!isWhole(field) || isLocked(field)) return []
      if (value === undefined || value === '' || value === field.defaultValue) return []
      const property = field.type === 'text' ? 'text' : field._serverField || propertyFor[field.type] || 'text'
      return field.elementIds.map((id) => [id, entryFor(property, String(value), field.type)] as const)
    }),
  )
}

/** What each element gets, and what each tag that is written in a text says. Choices about pages and colours travel beside it. */
export function buildFillValues(
  fields: TemplateField[],
  values: FieldValues,
  pages: TemplatePages = [],
  propertyOf = ({ _serverField, type }: TemplateField) => _serverField || propertyFor[type],
): TemplateFillValues {
  const elements = elementsById(pages)
  const { elementPlaceholders, tagVariables }: TemplateFillValues = { elementPlaceholders: {}, tagVariables: {} }
  for (const field of fields) {
    const value = values[field.key]
    if (value === undefined || isChoice(field) || isLocked(field) || isPiece(field) || isWhole(field)) continue
    const text = withinLimit(field, String(value))
    const property = field._isInlineMergeTag ? undefined : propertyOf(field)
    if (property && field.elementIds.length > 0) {
      for (const id of field.elementIds) {
        if (shows(field, id, property, text, elements)) continue
        elementPlaceholders[id] = { ...elementPlaceholders[id], ...entryFor(property, text, field.type) }
      }
    } else if (value !== field.defaultValue) {
      const tags = field._serverTagAliases?.length ? field._serverTagAliases : [field._serverTag ?? '']
      for (const tag of tags) if (tag) tagVariables[tag] = text
    }
  }
  return {
    elementPlaceholders: {
      ...elementPlaceholders,
      ...legacyTextReplacements(fields, values, pages),
      ...inlineFieldValues(fields, values),
    },
    tagVariables,
  }
}
