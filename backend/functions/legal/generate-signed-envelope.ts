import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { openLink, perMinute } from '~/backend/server/links/openLink'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { copyForSigner, signedPaper } from './signing/finishedPapers'
import { demandProof, readSigner } from './signing/readSigner'

const tries = perMinute(20)
const proof = v.optional(v.string())
const body = v.union([
  v.object({ accessToken: v.string(), proof }),
  v.object({ envelopeId: v.pipe(v.string(), v.uuid()) }),
])

/** The signed document: for a signer by the link of their mail, or for members who see the envelope. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, body)
  let path: string
  if ('accessToken' in asked) {
    const link = await openLink(call, 'signing', { link: asked.accessToken }, tries)
    const signer = await call.asService(async (sql) => {
      const found = await readSigner(sql, link.id)
      await demandProof(sql, call.backend.secrets, found, asked.proof)
      return found
    })
    path = await copyForSigner(call, signer.envelope_id, signer.id)
  } else {
    const [seen] = await call.asCaller((sql) =>
      sql.query('select id from inkvalor_envelopes where id = $1', [asked.envelopeId]),
    )
    if (!seen) throw new FunctionProblem(404, 'This envelope no longer exists, or you do not have access')
    path = await signedPaper(call, asked.envelopeId)
  }
  const { [path]: snapshotUrl } = await publicLinks({ ...call, caller: service }, 'agreement-files', [path], 3600)
  return { snapshotUrl }
})
