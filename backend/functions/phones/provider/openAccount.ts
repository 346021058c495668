/*
 * Creates an application and a key in a given provider account, and returns them under the names
 * that the voice settings end in. Both requests go through one helper, which turns silence or a
 * server error into 502 and any other refusal into 422.
 */
import type { Backend } from '~/backend/server/backend'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { accountAddress, askProvider, basicLogin, callsAddress, type ProviderFields } from './providerAccount'

/** Lets browsers call through the account of a country: for that it needs an application that asks here, and a key. */
export async function openAccount(backend: Backend, account: string, token: string) {
  const make = async (path: string, fields: ProviderFields): Promise<{ sid: string; secret?: string }> => {
    // The login is passed along because the account may not be among the settings yet; the default
    // would then use the main key.
    const answer = await askProvider(accountAddress(path, account), fields, basicLogin(account, token))
    if (!answer || answer.status >= 500)
      throw new FunctionProblem(502, 'The phone provider did not answer. Try again in a moment')
    if (!answer.ok) throw new FunctionProblem(422, 'The provider does not know this account with this token')
    return answer.json()
  }
  const FriendlyName = 'Zorvex'
  const app = await make('Applications.json', { FriendlyName, VoiceUrl: callsAddress(backend), VoiceMethod: 'POST' })
  const { sid, secret = '' } = await make('Keys.json', { FriendlyName })
  return { KEY: sid, KEY_SECRET: secret, APP: app.sid }
}
