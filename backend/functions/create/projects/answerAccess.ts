import * as v from 'valibot'
import { FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { mayEditFromOutside } from '~/packages/core/rights/mayEditFromOutside'
import { openAccessToken, type Access } from './accessToken'
import { addedFiles } from './designFiles'
import { asBackend } from './guestEditor'
import { keepNotes, mayHaveNotes, withoutNotes } from './ownNotes'
import { noProject, projectId } from './projectRow'
import { readProject } from './readProject'
import { saveVersion } from './saveVersion'
import { maySuggest, settledText, withoutSuggestions } from './settledText'
import { mayHideSheets, sheetsInSight } from './sheetsInSight'
import { keepThumbnail } from './thumbnail'

const change = v.union([
  v.object({
    id: projectId,
    action: v.literal('bump-version'),
    content_storage_key: v.string(),
    based_on: v.optional(v.nullable(v.number())),
  }),
  v.object({ id: projectId, thumbnail_data: v.string() }),
])

/** Where the pictures lie that came by an access. */
export const picturesOf = ({ id, workspace_id }: Access) => `${workspace_id}/embeds/${id}/`

/** What is put into a design is shown to everybody who opens it. */
async function checkFiles(call: FunctionCall, access: Access, contentKey: string): Promise<void> {
  const added = await addedFiles(call, access.project_id, contentKey)
  if (!added.every((key) => key.startsWith(picturesOf(access)))) {
    throw new FunctionProblem(403, 'The design names files that came another way')
  }
}

/** The project without what its team notes down or only suggests, and for whoever only looks without hidden sheets. */
async function readForOthers(call: FunctionCall, id: string, mayEdit: boolean): Promise<Response> {
  const project = await readProject(call, call.asService, id)
  const answer = project instanceof Response ? project : Response.json(project)
  const stored = await answer.text()
  const hidesSheets = !mayEdit && mayHideSheets(stored)
  if (!mayHaveNotes(stored) && !hidesSheets && !maySuggest(stored)) return new Response(stored, answer)
  const { content, pages_json, ...row } = JSON.parse(stored)
  if (row.kind === 'document')
    return Response.json({
      ...row,
      content: typeof content === 'string' ? withoutSuggestions(content) : settledText(content),
    })
  if (row.kind === 'sheet') return Response.json({ ...row, content: hidesSheets ? sheetsInSight(content) : content })
  return Response.json({ ...row, content: withoutNotes(content), pages_json: withoutNotes(pages_json) })
}

/** Somebody without an account reads the one project that their token opens, and saves it where the access says so. */
export async function answerAccess(call: FunctionCall, token: string): Promise<Response | object> {
  const access = await openAccessToken(call, token)
  const { method, url } = call.request
  if (method === 'GET') {
    if (access.project_id !== new URL(url).searchParams.get('id')) throw noProject()
    return readForOthers(call, access.project_id, mayEditFromOutside(access))
  }
  if (method !== 'PATCH') throw new FunctionProblem(403, 'This access is for one project only')
  const wanted = await readBody(call.request, change)
  if (wanted.id !== access.project_id) throw noProject()
  if (!mayEditFromOutside(access)) throw new FunctionProblem(403, 'This access is for viewing only')
  if ('thumbnail_data' in wanted) return keepThumbnail(asBackend(call), wanted.id, wanted.thumbnail_data)
  await checkFiles(call, access, wanted.content_storage_key)
  const backend = asBackend(call)
  return saveVersion(backend, {
    ...wanted,
    content_storage_key: await keepNotes(backend, wanted.id, wanted.content_storage_key),
  })
}
