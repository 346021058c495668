import { fillElement, filledFields, kindOfBinding } from '~/modules/create/services/placeholders/fillElement'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { TemplateField, TemplateFillValues } from './templateField'

/** The pages of a template with what somebody has filled in, as they are shown and printed. */
export function fillTemplate(
  pages: DesignPage[],
  { elementPlaceholders, tagVariables }: TemplateFillValues,
): DesignPage[] {
  const filling = { values: tagVariables }
  return pages.map((page) => ({
    ...page,
    elements: page.elements.map((element) => {
      const [value] = Object.values(elementPlaceholders[element.id] ?? {})
      if (value === undefined) return fillElement(element, filling)
      return { ...element, ...filledFields(element, kindOfBinding(element), value) }
    }),
  }))
}

/** The same pages with other colours in the place of those of the brand, wherever they stand. */
export function withOtherColors(
  pages: DesignPage[],
  fields: TemplateField[],
  colors: { [key: string]: string },
): DesignPage[] {
  const changes = new Map(
    fields.flatMap(({ key, defaultValue }) =>
      colors[key] && typeof defaultValue === 'string' ? [[defaultValue.toLowerCase(), colors[key]] as const] : [],
    ),
  )
  if (changes.size === 0) return pages
  return JSON.parse(JSON.stringify(pages), (_, value: unknown) =>
    typeof value === 'string' ? (changes.get(value.toLowerCase()) ?? value) : value,
  )
}
