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

/** The pages of a template, as far as it matters what is filled in on them. */
export const templateContent = v.looseObject({ pages: v.optional(v.array(page), []) })
