import * as v from 'valibot'

const element = v.looseObject({
  id: v.string(),
  type: v.optional(v.string(), ''),
  name: v.optional(v.string()),
  text: v.optional(v.string()),
  imageSrc: v.optional(v.string()),
  content: v.optional(v.unknown()),
  mergeTag: v.optional(v.string()),
  mergeField: v.optional(v.string()),
  companyField: v.optional(v.string()),
  locked: v.optional(v.boolean()),
})
const page = v.looseObject({ name: v.optional(v.string(), ''), elements: v.optional(v.array(element), []) })
export const templateContent = v.looseObject({ pages: v.optional(v.array(page), []) })

type Element = v.InferOutput<typeof element>

const runsIn = ({ content: runs }: Element) =>
  Array.isArray(runs)
    ? runs.flatMap((run: unknown, index) =>
        typeof run === 'object' && run && 'text' in run && typeof run.text === 'string'
          ? [{ index, text: run.text }]
          : [],
      )
    : []

/** What can be filled in on each page: elements that carry a tag, or stand for a field. */
export function placeholdersOf({ pages }: v.InferOutput<typeof templateContent>, withRestricted: boolean) {
  return pages.map(({ name: pageName, elements }, pageIndex) => ({
    pageIndex,
    pageName,
    placeholders: elements.flatMap((one) => {
      const { id, name, type, mergeTag, mergeField, companyField, locked } = one
      const field = mergeField ?? companyField
      if ((!mergeTag && !field) || (locked && !withRestricted)) return []
      const isText = type === 'text'
      return [
        {
          elementId: id,
          elementName: name ?? '',
          tag: mergeTag ?? '',
          field: field ?? '',
          type: isText ? 'text' : 'image',
          contentPreview: (isText ? one.text : one.imageSrc) ?? '',
          ...(isText && { styledSegments: runsIn(one) }),
        },
      ]
    }),
  }))
}
