import * as v from 'valibot'
import { findMailedToken, linkProblem } from '~/backend/server/auth/mailedTokens'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'

/** Says whether a link to choose a password is still good, without using it up. */
export default edgeFunction(async ({ request, backend }) => {
  const { token } = await readBody(request, v.object({ token: v.string() }))
  const found = await findMailedToken(backend.database, token, backend.secrets.signingKey)
  const mailed = found?.kind === 'recovery' ? found : undefined
  const reason = linkProblem(mailed, new Date())
  return reason ? { valid: false, reason } : { valid: true, email: mailed?.email }
})
