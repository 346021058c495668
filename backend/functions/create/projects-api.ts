import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { answerAccess } from './projects/answerAccess'
import { binProjects } from './projects/binProjects'
import { createProject } from './projects/createProject'
import { eraseProjects } from './projects/eraseProjects'
import { listProjects } from './projects/listProjects'
import { pageLength, projectId, projectName } from './projects/projectRow'
import { openProject, readProject } from './projects/readProject'
import { renameProject } from './projects/renameProject'
import { replacePages } from './projects/replacePages'
import { saveVersion } from './projects/saveVersion'
import { keepThumbnail } from './projects/thumbnail'

const change = v.union([
  v.object({
    id: projectId,
    action: v.literal('bump-version'),
    content_storage_key: v.optional(v.string()),
    based_on: v.optional(v.nullable(v.number())),
    shared_log: v.optional(v.string()),
    page_settings: v.optional(v.looseObject({})),
    word_count: v.optional(v.pipe(v.number(), v.integer(), v.minValue(0))),
    source_template_id: v.nullish(projectId),
    canvas_width: pageLength,
    canvas_height: pageLength,
    parts: v.optional(v.pipe(v.number(), v.integer(), v.minValue(0))),
  }),
  v.object({ ids: v.pipe(v.array(projectId), v.maxLength(1000)), action: v.picklist(['delete', 'restore']) }),
  v.object({ ids: v.pipe(v.array(projectId), v.maxLength(1000)), action: v.literal('erase') }),
  v.object({ id: projectId, action: v.literal('open') }),
  v.object({ id: projectId, name: projectName }),
  v.object({ id: projectId, thumbnail_data: v.string() }),
])

async function changeProject(call: FunctionCall): Promise<Response | object> {
  const wanted = await readBody(call.request, change)
  if ('thumbnail_data' in wanted) return keepThumbnail(call, wanted.id, wanted.thumbnail_data)
  if ('name' in wanted) return renameProject(call, wanted)
  if (wanted.action === 'open') return openProject(call, wanted.id)
  if (wanted.action === 'erase') return eraseProjects(call, wanted.ids)
  return 'ids' in wanted ? binProjects(call, wanted) : saveVersion(call, wanted)
}

/** Projects of every kind, under the rights that the caller has in their workspaces. */
export default edgeFunction(async (call) => {
  const { request, userId, asCaller } = call
  const search = new URL(request.url).searchParams
  const token = request.headers.get('x-access-token')
  if (token) return answerAccess(call, token)
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  if (request.method === 'POST') return createProject(call)
  if (request.method === 'PUT') return replacePages(call)
  if (request.method === 'PATCH') return changeProject(call)
  return search.has('id')
    ? readProject(call, asCaller, search.get('id'), search.get('glance') === 'true')
    : listProjects(call, search)
})
