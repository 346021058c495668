import { type FieldValues, isChoice, type TemplateField } from '~/modules/brand/services/templateFields/templateField'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { isEmptyPlace } from '~/shared/drawing/page/emptyPlaces'
import type { TooLong } from '~/shared/drawing/settling/fitChangedTexts'

/** A field that its customer may have overlooked: a picture is missing, its text stands as in the template, or finds no room. */
export type LeftField = { field: TemplateField; kind: 'picture' | 'words' | 'room' }

type Filled = {
  fields: TemplateField[]
  values: FieldValues
  pages: DesignPage[]
  chosen: number[]
  tooLong: TooLong[]
}

/** What is printed as it stood in the template, of the pages that are wanted. */
export function leftFields({ fields, values, pages, chosen, tooLong }: Filled): LeftField[] {
  const printed = new Map(
    chosen.flatMap((place) => pages[place]?.elements.map((element) => [element.id, element] as const) ?? []),
  )
  const long = new Set(tooLong.map(({ element }) => element.id))
  return fields.flatMap((field): LeftField[] => {
    const elements = isChoice(field) ? [] : field.elementIds.flatMap((id) => printed.get(id) ?? [])
    if (elements.length === 0) return []
    if (elements.some(({ id }) => long.has(id))) return [{ field, kind: 'room' }]
    if (field.type === 'image' || field.type === 'logo')
      return elements.some(isEmptyPlace) ? [{ field, kind: 'picture' }] : []
    const value = values[field.key]
    // A field that was emptied may leave the words of the template where they are.
    const stands =
      value === '' && elements.some(({ text = '' }) => text !== '' && text.includes(`${field.defaultValue}`))
    const isLeft = field.type === 'text' && (value === undefined || value === field.defaultValue || stands)
    return isLeft ? [{ field, kind: 'words' }] : []
  })
}
