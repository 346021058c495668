import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { placeholdersOf } from '~/packages/core/templates/placeholdersOf'
import type { DesignRuleMaps } from '~/packages/core/templates/rules/designParts'
import { isProjectId, projectId } from './projects/projectRow'
import { templateContent } from './templates/templateContent'

const wish = v.object({
  template_id: projectId,
  include_restricted: v.optional(v.boolean(), false),
  content: templateContent,
})

type Stored = { pages: unknown; project_data: DesignRuleMaps | null }

/** The fields of a template as it is stored, or of content that is sent along. */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const search = new URL(request.url).searchParams
  const sent = request.method === 'POST' ? await readBody(request, wish) : undefined
  const id = sent?.template_id ?? search.get('template_id')
  const [template] = isProjectId(id)
    ? await asCaller((sql) => sql.query<Stored>('select pages, project_data from design_templates where id = $1', [id]))
    : []
  if (!template) throw new FunctionProblem(404, 'This template no longer exists')
  const stored = v.safeParse(templateContent, { pages: template.pages ?? [] })
  const read = sent?.content ?? (stored.success ? stored.output : { pages: [] })
  const withRestricted = sent?.include_restricted ?? search.get('include_restricted') === 'true'
  return { pages: placeholdersOf(read.pages, withRestricted, template.project_data ?? undefined) }
})
