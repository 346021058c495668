import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { isProjectId, projectId } from './projects/projectRow'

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
const content = v.looseObject({ pages: v.optional(v.array(page), []) })

const wish = v.object({ template_id: projectId, include_restricted: v.optional(v.boolean(), false), content })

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
function placeholdersOf({ pages }: v.InferOutput<typeof content>, withRestricted: boolean) {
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

/** The fields of a template as it is stored, or of content that is sent along. */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const search = new URL(request.url).searchParams
  const sent = request.method === 'POST' ? await readBody(request, wish) : undefined
  const id = sent?.template_id ?? search.get('template_id')
  const [template] = isProjectId(id)
    ? await asCaller((sql) => sql.query<{ pages: unknown }>('select pages from design_templates where id = $1', [id]))
    : []
  if (!template) throw new FunctionProblem(404, 'There is no such template')
  const stored = v.safeParse(content, { pages: template.pages ?? [] })
  const read = sent?.content ?? (stored.success ? stored.output : { pages: [] })
  return { pages: placeholdersOf(read, sent?.include_restricted ?? search.get('include_restricted') === 'true') }
})
