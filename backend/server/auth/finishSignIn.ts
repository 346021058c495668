import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { accountById, type Account } from './accounts'
import { readBody, type AuthCall, type AuthHandler } from './authCall'
import { AuthProblem } from './authProblem'
import { newExchangeCode, spendExchangeCode } from './exchangeCodes'
import { sessionAnswer, startSession } from './sessions'

/** Signs a person in, and answers with the tokens. */
export async function answerSession(call: AuthCall, account: Account, method: string) {
  const { backend } = call
  const session = await backend.database.transaction(service, (sql) => startSession(sql, account, method, call))
  return sessionAnswer(session, account, backend)
}

export function redirect(address: string): Response {
  return new Response(null, { status: 303, headers: { location: address, 'referrer-policy': 'no-referrer' } })
}

/** Back to the application with words in the fragment, which no server sees. */
export function redirectWith(address: string, words: Record<string, string>): Response {
  const url = new URL(address)
  url.hash = new URLSearchParams(words).toString()
  return redirect(url.href)
}

export type Destination = { address: string; codeChallenge?: string | null; type?: string }

/** Signs a person in who came by a link, and leads back: with tokens, or with a code where the application asked for one. */
export async function redirectSignedIn(
  call: AuthCall,
  account: Account,
  method: string,
  { address, codeChallenge, type }: Destination,
): Promise<Response> {
  if (codeChallenge) {
    const url = new URL(address)
    const signIn = { user_id: account.id, method }
    url.searchParams.set('code', await newExchangeCode(call.backend.database, signIn, codeChallenge))
    return redirect(url.href)
  }
  const { access_token, refresh_token, expires_in, expires_at, token_type } = await answerSession(call, account, method)
  const times = { expires_in: String(expires_in), expires_at: String(expires_at) }
  return redirectWith(address, { access_token, refresh_token, token_type, ...times, ...(type && { type }) })
}

export const exchangeCode: AuthHandler = async (call) => {
  const given = await readBody(call.request, v.object({ auth_code: v.string(), code_verifier: v.string() }))
  const { database } = call.backend
  const signIn = await spendExchangeCode(database, given.auth_code, given.code_verifier)
  const account = signIn && (await accountById(database, signIn.user_id))
  if (!account) throw new AuthProblem(400, 'flow_state_not_found', 'This sign-in has run out. Start again.')
  return answerSession(call, account, signIn.method)
}
