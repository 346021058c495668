import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { upload } from '~/backend/server/storage/upload'
import { mayEditFromOutside } from '~/packages/core/rights/mayEditFromOutside'
import { openAccessToken, type Access } from './accessToken'
import { readContent, usedFiles } from './designFiles'
import { asBackend } from './guestEditor'
import { noProject, projectId } from './projectRow'
import { readProject } from './readProject'
import { saveVersion } from './saveVersion'

const save = v.object({
  id: projectId,
  action: v.literal('bump-version'),
  /** The pages themselves: who has no account has no right to the store of files. */
  content: v.record(v.string(), v.unknown()),
  based_on: v.optional(v.nullable(v.number())),
})

/** Where the files lie that came by an access. */
export const folderOf = ({ id, workspace_id }: Access) => `${workspace_id}/embeds/${id}/`

/** What is put into a design is shown to everybody who opens it. */
async function checkFiles(call: FunctionCall, access: Access, content: string): Promise<void> {
  const known = new Set(usedFiles((await readContent(call, access.project_id)).content))
  const isForeign = (key: string) => !known.has(key) && !key.startsWith(folderOf(access))
  if (usedFiles(content).some(isForeign)) throw new FunctionProblem(403, 'The design names files that came another way')
}

async function keepContent(call: FunctionCall, access: Access): Promise<Response | object> {
  const { id, content, based_on } = await readBody(call.request, save)
  if (id !== access.project_id) throw noProject()
  if (!mayEditFromOutside(access)) throw new FunctionProblem(403, 'This access is only to look')
  const body = JSON.stringify(content)
  await checkFiles(call, access, body)
  const name = `${access.workspace_id}/${id}/${crypto.randomUUID()}.json`
  const headers = { 'content-type': 'application/json' }
  const file = new Request(call.backend.address, { method: 'POST', body, headers })
  await upload(file, { place: { bucket: 'design-content', name }, caller: service, replace: false }, call.backend)
  return saveVersion(asBackend(call), { id, content_storage_key: name, based_on })
}

/** Somebody without an account reads the one project that their token opens, and saves it where the access says so. */
export async function answerAccess(call: FunctionCall, token: string): Promise<Response | object> {
  const access = await openAccessToken(call, token)
  const { method, url } = call.request
  if (method === 'PATCH') return keepContent(call, access)
  if (method !== 'GET') throw new FunctionProblem(403, 'This access opens one project and no more')
  if (access.project_id !== new URL(url).searchParams.get('id')) throw noProject()
  return readProject(call, call.asService, access.project_id)
}
