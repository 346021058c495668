import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { openLink, perMinute } from '~/backend/server/links/openLink'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { attachmentFolder } from './signing/attachments'
import { demandProof, readSigner } from './signing/readSigner'

const tries = perMinute(30)
const body = v.object({
  accessToken: v.string(),
  proof: v.optional(v.string()),
  storageKey: v.pipe(v.string(), v.maxLength(1000)),
})

/** A link for an hour to a file that the signer has attached, and to no other one. */
export default edgeFunction(async (call) => {
  const { accessToken, proof, storageKey } = await readBody(call.request, body)
  const link = await openLink(call, 'signing', { link: accessToken }, tries)
  const signer = await call.asService(async (sql) => {
    const found = await readSigner(sql, link.id)
    await demandProof(sql, call.backend.secrets, found, proof)
    return found
  })
  const isOwn = storageKey.startsWith(attachmentFolder(signer))
  const found = isOwn ? await publicLinks({ ...call, caller: service }, 'agreement-files', [storageKey], 3600) : {}
  if (!found[storageKey]) throw new FunctionProblem(404, 'File not found')
  return { url: found[storageKey] }
})
