import { taggedFields, writtenTags } from '~/shared/editor/placeholders/writtenTags'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { inferTagKind } from '~/shared/merging/placeholderKind'
import { readableTag } from './readableTag'
import { isChoice, type TemplateField } from './templateField'

/** The tags that are written in an element, which stays as it is around them. */
function tagsIn(element: CanvasElement): { tag: string; type: 'text' | 'image' | 'color' }[] {
  if (element.mergeTag !== undefined || element.mergeExclude) return []
  const inFields = taggedFields(element).map(({ tag, field }) => ({
    tag,
    type: inferTagKind(tag, field) === 'color' ? ('color' as const) : ('image' as const),
  }))
  return [...inFields, ...writtenTags(element.text).map(({ tag }) => ({ tag, type: 'text' as const }))]
}

/** The same fields with one for each tag that is written in a text, in the order of the pages. */
export function withInlineTags(fields: TemplateField[], pages: DesignPage[]): TemplateField[] {
  const order = new Map(pages.flatMap(({ elements }) => elements.map(({ id }) => id)).map((id, place) => [id, place]))
  const written = pages.flatMap(({ name, elements }, index) =>
    elements.flatMap((element) =>
      tagsIn(element).map(({ tag, type }): TemplateField => ({
        key: `${element.id}::${tag}`,
        label: readableTag(tag),
        group: pages.length > 1 ? name || `Page ${index + 1}` : 'body',
        type,
        required: false,
        defaultValue: null,
        validation: type === 'text' ? { maxLength: 500 } : undefined,
        elementIds: [element.id],
        isLinked: true,
        _serverTag: tag,
        _isInlineMergeTag: true,
      })),
    ),
  )
  if (written.length === 0) return fields
  const placeOf = ({ elementIds }: TemplateField) => order.get(elementIds[0] ?? '') ?? 0
  const places = [...fields.filter((field) => !isChoice(field)), ...written]
  return [...places.toSorted((one, other) => placeOf(one) - placeOf(other)), ...fields.filter(isChoice)]
}
