import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { projectId } from './projects/projectRow'
import { applyRules } from './templates/applyRules'

const text = v.pipe(v.string(), v.maxLength(500))
const rules = v.record(text, v.unknown())

const wish = v.object({
  body: v.object({
    projectPerms: rules,
    defaultElementPerms: rules,
    pagePerms: rules,
    elementRules: v.pipe(
      v.array(
        v.object({
          id: text,
          selector: v.object({
            byTag: v.optional(text),
            byRole: v.optional(text),
            byName: v.optional(text),
            byContentMatch: v.optional(text),
          }),
          permissions: rules,
          description: v.optional(text),
        }),
      ),
      v.maxLength(200),
    ),
  }),
  options: v.object({ mode: v.picklist(['merge', 'replace']) }),
  targets: v.pipe(v.array(v.object({ id: projectId })), v.minLength(1), v.maxLength(200)),
})

type Outcome = { templateId: string; status: 'success' | 'error' | 'skipped'; reason?: string }

/** Gives the same rules to several templates: each gets all of them, or stays as it was. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { body, options, targets } = await readBody(call.request, wish)
  const results: Outcome[] = []
  for (const templateId of new Set(targets.map(({ id }) => id))) {
    try {
      // oxlint-disable-next-line no-await-in-loop -- one after the other, as each is read and written as a whole
      const isChanged = await applyRules(call, templateId, body, options.mode)
      results.push({ templateId, status: isChanged ? 'success' : 'skipped' })
    } catch (error) {
      if (!(error instanceof FunctionProblem)) console.error('Rules could not be given to a template:', error)
      const reason = error instanceof FunctionProblem ? error.message : 'The template could not be changed'
      results.push({ templateId, status: 'error', reason })
    }
  }
  return { results }
})
