import { readColor } from '~/packages/core/brand/readColor'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { TemplateField } from './templateField'

/** How much of the pages each colour covers. Words count as the box in which they stand, for a tenth. */
function covered(pages: DesignPage[]): Map<string, number> {
  const areas = new Map<string, number>()
  const add = (paint: unknown, area: number) => {
    const color = typeof paint === 'string' ? readColor(paint) : undefined
    if (color) areas.set(color, (areas.get(color) ?? 0) + area)
  }
  for (const { background, width, height, elements } of pages) {
    add(background?.color, width * height)
    for (const { type, fill, visible, width: across = 0, height: down = 0 } of elements)
      if (visible !== false) add(fill, across * down * (type === 'text' ? 0.1 : 1))
  }
  return areas
}

/**
 * The main colour of a template is the one of the brand that covers most of it, and the second that which comes next. What
 * it does not wear at all cannot be exchanged, and is not asked for.
 */
export function colorsInUse(fields: TemplateField[], pages: DesignPage[]): TemplateField[] {
  if (!fields.some(({ group }) => group === 'brand')) return fields
  const areas = covered(pages)
  const options = fields.find(({ group }) => group === 'brand')?.options ?? []
  const worn = options
    .filter(({ value }, place) => areas.has(value) && options.findIndex((one) => one.value === value) === place)
    .toSorted((one, other) => areas.get(other.value)! - areas.get(one.value)!)
  return fields.flatMap((field) => {
    if (field.group !== 'brand') return [field]
    const own = worn[field.key === 'brand_primary_color' ? 0 : 1]
    return own ? [{ ...field, defaultValue: own.value }] : []
  })
}
