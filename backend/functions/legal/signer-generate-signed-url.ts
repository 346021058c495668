import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { openLink, perMinute } from '~/backend/server/links/openLink'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { attachmentFolder } from './signing/attachments'
import { demandProof, readSigner } from './signing/readSigner'
import { attachedTo, openVisit } from './signLinks/visits'

const tries = perMinute(30)
const storageKey = v.pipe(v.string(), v.maxLength(1000))
const body = v.union([
  v.object({ accessToken: v.string(), proof: v.optional(v.string()), storageKey }),
  v.object({ visit: v.string(), storageKey }),
])

async function folderOf(call: FunctionCall, asked: v.InferOutput<typeof body>): Promise<string> {
  if ('visit' in asked) return attachedTo(await openVisit(call, asked.visit, tries))
  const link = await openLink(call, 'signing', { link: asked.accessToken }, tries)
  return call.asService(async (sql) => {
    const found = await readSigner(sql, link.id)
    await demandProof(sql, call.backend.secrets, found, asked.proof)
    return attachmentFolder(found)
  })
}

/** A link for an hour to a file that the signer has attached, and to no other one. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, body)
  const isOwn = asked.storageKey.startsWith(await folderOf(call, asked))
  const found = isOwn
    ? await publicLinks({ ...call, caller: service }, 'agreement-files', [asked.storageKey], 3600)
    : {}
  if (!found[asked.storageKey]) throw new FunctionProblem(404, 'This file no longer exists')
  return { url: found[asked.storageKey] }
})
