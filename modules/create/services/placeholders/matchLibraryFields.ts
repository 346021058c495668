import { translations } from '~/packages/core/translations'
import type { CanvasElement, ElementType } from '~/shared/drawing/page/element'
import { scoreNameSimilarity, scoreValueShape } from '~/shared/merging/names'
import type { PlaceholderKind } from '~/shared/merging/placeholderKind'

export type LibraryField = { name: string; kind?: PlaceholderKind; variableKey: string; isProfileField: boolean }

/** An element as the matching sees it. */
export type MatchedElement = { elementId: string; elementKind: string; name?: string; text?: string }

/** Proposes to tie an element to a field: at once, or after a look at it. */
export type FieldMatch = {
  elementId: string
  variableKey: string
  /** Which property of a shape the field fills. */
  shapeMergeField?: string
  confidence: number
  tier: 'auto' | 'review'
  reason: string
}

const shapes = new Set<ElementType>(['rectangle', 'circle', 'shape', 'svg-path', 'frame'])

export const matchedElementOf = ({ id, type, name, text }: CanvasElement): MatchedElement => ({
  elementId: id,
  elementKind: shapes.has(type) ? 'shape' : type,
  name,
  text,
})

const kindsOf: Record<string, PlaceholderKind[]> = {
  text: ['text'],
  image: ['image', 'logo'],
  'clip-frame': ['image', 'logo'],
  logo: ['logo', 'image'],
  video: ['video'],
  qrcode: ['qr', 'text'],
  shape: ['color', 'shape', 'image'],
}

export const propertyOf: Partial<Record<PlaceholderKind, string>> = {
  text: 'text',
  image: 'imageSrc',
  logo: 'imageSrc',
  video: 'videoSrc',
  color: 'fill',
  shape: 'fill',
  qr: 'text',
}

const profileBonus = 5

/** A name says most; what stands in the element counts where it is itself a name for something, as in "Your name". */
function scorePair({ name = '', text = '' }: MatchedElement, field: LibraryField, kind: PlaceholderKind) {
  const said = text.trim().replace(/^(your|ditt|din|dine) /i, '')
  const names = [field.name, field.variableKey]
  const best = (own: string) => Math.max(...names.map((one) => scoreNameSimilarity(own, one)))
  const [byName, byText] = [best(name), said.length <= 40 ? best(said) : 0]
  const score = Math.max(byName, byText, kind === 'text' ? 0 : scoreValueShape(kind, '', name))
  const matched = byText > byName ? text.trim() : byName > 0 ? name : undefined
  return { score, matched }
}

type Options = { autoThreshold?: number; reviewThreshold?: number }

/** Finds for each element the field of the workspace that it may stand for; each field is given once. */
export function matchLibraryFields(
  elements: MatchedElement[],
  fields: LibraryField[],
  { autoThreshold = 80, reviewThreshold = 45 }: Options = {},
): FieldMatch[] {
  const pairs = elements.flatMap((element) =>
    fields.flatMap((field) => {
      const kind = field.kind ?? 'text'
      if (!kindsOf[element.elementKind]?.includes(kind)) return []
      const { score, matched } = scorePair(element, field, kind)
      if (score <= 0) return []
      return {
        element,
        field,
        kind,
        matched,
        score: field.isProfileField ? Math.min(100, score + profileBonus) : score,
      }
    }),
  )
  const [bound, given] = [new Set<string>(), new Set<string>()]
  const { t } = translations
  return pairs
    .toSorted((one, other) => other.score - one.score)
    .flatMap(({ element: { elementId, elementKind }, field: { name, variableKey }, kind, matched, score }) => {
      if (score < reviewThreshold || bound.has(elementId) || given.has(variableKey)) return []
      bound.add(elementId)
      given.add(variableKey)
      return {
        elementId,
        variableKey,
        ...(elementKind === 'shape' && { shapeMergeField: propertyOf[kind] }),
        confidence: score,
        tier: score >= autoThreshold ? ('auto' as const) : ('review' as const),
        reason: matched
          ? t('editor:placeholdersPanel.matchedText', 'Matched "{{text}}" to library field "{{name}}"', {
              text: matched,
              name,
            })
          : t('editor:placeholdersPanel.matched', 'Matched to library field "{{name}}"', { name }),
      }
    })
}
