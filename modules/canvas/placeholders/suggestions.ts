import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { detectSmartPlaceholders } from '~/modules/create/services/placeholders/detectSmartPlaceholders'
import {
  type LibraryField,
  matchedElementOf,
  matchLibraryFields,
} from '~/modules/create/services/placeholders/matchLibraryFields'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { PlaceholderKind } from '~/shared/merging/placeholderKind'

/** A place that may be tied to a field: one of the workspace, or a new one of that name. */
export type Suggested = {
  key: string
  elementId: string
  pageIndex: number
  elementName: string
  reason: string
  kind: PlaceholderKind
  /** Of a field that the workspace has. */
  variableKey?: string
  newName: string
  /** Only these words of a text. */
  words?: string
}

/** What is less than sure is not proposed. */
const minConfidence = 80

const capitalised = (name: string) => name.charAt(0).toUpperCase() + name.slice(1)

const isBound = ({ mergeTag, text = '' }: CanvasElement) => mergeTag !== undefined || /\{\{[^}]+\}\}/.test(text)

/** Looks through the whole design. Nothing is tied by it. */
export function findSuggestions({ design }: CanvasEditor, fields: LibraryField[]): Suggested[] {
  const { store } = design
  const pages = store.pages.get()
  const canEditContent = ({ id }: CanvasElement) => design.may(id, 'editContent')
  const { suggestions } = detectSmartPlaceholders(pages, { canEditContent, minConfidence })
  const pageOf = new Map(pages.flatMap(({ elements }, index) => elements.map(({ id }) => [id, index] as const)))
  const open = pages.flatMap(({ elements }) => elements.filter((one) => !isBound(one) && canEditContent(one)))
  const known = new Map(open.map((element) => [element.id, element]))
  const matches = matchLibraryFields(open.map(matchedElementOf), fields).filter(({ tier }) => tier === 'auto')
  const matched = new Map(matches.map((match) => [match.elementId, match]))

  const ofLibrary = matches.flatMap(({ elementId, variableKey, reason }): Suggested[] => {
    const element = known.get(elementId)
    const field = fields.find((one) => one.variableKey === variableKey)
    if (!element || !field) return []
    const [pageIndex, elementName] = [pageOf.get(elementId) ?? 0, element.name || element.type]
    const common = { key: `${elementId} ${variableKey}`, elementId, pageIndex, elementName, reason }
    return [{ ...common, kind: field.kind ?? 'text', variableKey, newName: field.name }]
  })
  const taken = new Set<string>()
  const found = suggestions.flatMap((suggestion): Suggested[] => {
    const { elementId, pageIndex, elementName, category, suggestedTag, detectedValue, reason } = suggestion
    const element = known.get(elementId)
    if (!element || matched.has(elementId) || taken.has(elementId)) return []
    const isPart = !['repeated_text', 'empty_image'].includes(category) && detectedValue !== element.text?.trim()
    // All of an element is one field; of a sentence several words may be.
    if (!isPart) taken.add(elementId)
    return [
      {
        key: `${elementId} ${category}`,
        elementId,
        pageIndex,
        elementName,
        reason,
        kind: category === 'empty_image' ? 'image' : 'text',
        newName: capitalised(suggestedTag.replaceAll('_', ' ')),
        ...(isPart && { words: detectedValue }),
      },
    ]
  })
  return [...ofLibrary, ...found.filter(({ elementId, words }) => !words || !taken.has(elementId))]
}
