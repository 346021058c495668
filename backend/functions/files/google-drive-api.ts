import * as v from 'valibot'
import { clientOf } from '~/backend/server/connections/clientOf'
import { serviceNamed } from '~/backend/server/connections/serviceNamed'
import { goodToken } from '~/backend/server/connections/tokens'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { answerDrive } from './drives/answerDrive'
import { ownDrive } from './drives/ownDrive'

const wish = v.object({ action: v.literal('get-picker-access'), connectionId: v.string() })

/**
 * Google's own dialog wants a token in the page. It is good for an hour, and for nothing but the files that the person chooses
 * there.
 */
async function pickerAccess(call: FunctionCall) {
  const { connectionId } = await readBody(call.request, wish)
  await ownDrive(call, 'google-drive', connectionId)
  const [provider, service] = serviceNamed(call.backend, 'google-drive')
  const { consent } = service
  const client = consent && clientOf(provider, consent)
  const key = process.env.GOOGLE_PICKER_KEY
  if (!client || !key) throw new FunctionProblem(409, 'Choosing files in Google’s own window is not available here yet')
  const token = await goodToken(call.backend, { id: connectionId, provider, service, consent })
  return { token, key, appId: client.id.split('-')[0] }
}

/** Lets the caller choose files in their Google Drive, and reads them. */
export default edgeFunction(async (call) => {
  const { action } = await readBody(call.request.clone(), v.looseObject({ action: v.string() }))
  return action === 'get-picker-access' ? pickerAccess(call) : answerDrive(call, 'google-drive')
})
