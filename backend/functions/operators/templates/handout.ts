import * as v from 'valibot'

const template = v.object({
  documentType: v.pipe(v.string(), v.regex(/^[a-z_]{1,40}$/)),
  name: v.pipe(v.string(), v.maxLength(200)),
  category: v.string(),
  html: v.pipe(v.string(), v.maxLength(200_000)),
})

/** The styles that are handed out, and the one for workspaces that have chosen none. */
export const templateSetsToHandOut = {
  defaultSetId: v.string(),
  templateSets: v.pipe(
    v.array(v.object({ id: v.string(), name: v.string(), templates: v.pipe(v.array(template), v.maxLength(50)) })),
    v.minLength(1),
    v.maxLength(50),
  ),
}
