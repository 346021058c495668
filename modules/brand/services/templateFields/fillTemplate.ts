import { readColor } from '~/packages/core/brand/readColor'
import type { StyledSegment } from '~/packages/core/storefront/shop'
import {
  fillElement,
  filledFields,
  type FillValues,
  kindOfBinding,
  replaceInText,
} from '~/shared/editor/placeholders/fillElement'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { TemplateField, TemplateFillValues } from './templateField'

/** Other words in some pieces of a text, each of which keeps its look. */
function segmentFields(element: CanvasElement, segments: StyledSegment[]): ElementPatch | undefined {
  const runs = Array.isArray(element.content) ? element.content : []
  return replaceInText(element, (text) => {
    let from = 0
    return segments.flatMap(({ index, text: by }) => {
      const before = runs[index]?.text ?? ''
      const start = before === '' ? -1 : text.indexOf(before, from)
      if (start < 0) return []
      from = start + before.length
      return by === before ? [] : [{ start, end: from, by }]
    })
  })
}

type Entry = TemplateFillValues['elementPlaceholders'][string]

function filledBy(element: CanvasElement, entry: Entry, mediaAt: FillValues['mediaAt']): CanvasElement {
  const { styledSegments, imageObjectFit, ...fields } = entry
  if (Array.isArray(styledSegments)) return { ...element, ...segmentFields(element, styledSegments) }
  const [value] = Object.values(fields)
  if (typeof value !== 'string') return element
  const fills = element.type === 'image' && imageObjectFit === 'cover'
  const kind = 'fill' in fields ? 'color' : kindOfBinding(element)
  return {
    ...element,
    ...filledFields(element, kind, value, mediaAt),
    ...(fills && { imageObjectFit: 'cover' as const }),
  }
}

/** The pages of a template with what somebody has filled in, as they are shown, printed and made. */
export function fillTemplate(
  pages: DesignPage[],
  { elementPlaceholders, tagVariables }: TemplateFillValues,
  mediaAt?: FillValues['mediaAt'],
): DesignPage[] {
  const filling = { values: tagVariables, mediaAt }
  return pages.map((page) => ({
    ...page,
    elements: page.elements.map((element) => {
      const entry = elementPlaceholders[element.id]
      return entry ? filledBy(element, entry, mediaAt) : fillElement(element, filling)
    }),
  }))
}

/** Alone, in a gradient, or in the markup of a text. */
const writtenColors = /#[\da-f]{3,8}\b|rgb\([\d\s,]{5,20}\)/gi

/** The same pages with other colours in the place of those of the brand, wherever they stand. */
export function withOtherColors(
  pages: DesignPage[],
  fields: TemplateField[],
  colors: { [key: string]: string },
): DesignPage[] {
  const changes = new Map(
    fields.flatMap(({ key, defaultValue }) => {
      const before = typeof defaultValue === 'string' && readColor(defaultValue)
      return colors[key] && before ? [[before, colors[key]] as const] : []
    }),
  )
  if (changes.size === 0) return pages
  const another = (written: string) => changes.get(readColor(written) ?? '') ?? written
  return JSON.parse(JSON.stringify(pages), (name, value: unknown) => {
    if (typeof value !== 'string') return value
    // Words that look like a colour are words.
    return name === 'text' || name === 'id' || name === 'name' ? value : value.replaceAll(writtenColors, another)
  })
}
