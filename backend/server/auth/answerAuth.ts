import * as v from 'valibot'
import type { Backend, Visit } from '~/backend/server/backend'
import { readBody, type AuthHandler } from './authCall'
import { addAuthenticator, askForCode, checkCode, removeAuthenticator } from './authenticators'
import { AuthProblem } from './authProblem'
import { exchangeCode } from './finishSignIn'
import { followMailedLink, mailAgain, mailRecoveryLink, mailSignInLink, verifyMail } from './mailedSignIn'
import { changeOwnAccount, readOwnAccount, signOut } from './ownAccount'
import { signInWithPassword, signUp } from './passwordSignIn'
import { askConsent, giveConsent, readSettings } from './providers'
import { renewSession, sessionAnswer } from './sessions'

const renew: AuthHandler = async ({ request, backend }) => {
  const { refresh_token } = await readBody(request, v.object({ refresh_token: v.string() }))
  const { session, account } = await renewSession(refresh_token, backend)
  return sessionAnswer(session, account, backend)
}

const grants: Record<string, AuthHandler | undefined> = {
  password: signInWithPassword,
  refresh_token: renew,
  pkce: exchangeCode,
}

const token: AuthHandler = async (call) => {
  const grant = grants[call.url.searchParams.get('grant_type') ?? '']
  if (!grant) throw new AuthProblem(400, 'validation_failed', 'This way to sign in is not offered')
  return grant(call)
}

/** A star stands for the id of a record. */
const handlers: Record<string, AuthHandler | undefined> = {
  'GET /settings': readSettings,
  'POST /token': token,
  'POST /signup': signUp,
  'POST /otp': mailSignInLink,
  'POST /magiclink': mailSignInLink,
  'POST /recover': mailRecoveryLink,
  'POST /resend': mailAgain,
  'POST /verify': verifyMail,
  'GET /verify': followMailedLink,
  'GET /authorize': askConsent,
  'POST /authorize': giveConsent,
  'GET /user': readOwnAccount,
  'PUT /user': changeOwnAccount,
  'POST /logout': signOut,
  'POST /factors': addAuthenticator,
  'POST /factors/*/challenge': askForCode,
  'POST /factors/*/verify': checkCode,
  'DELETE /factors/*': removeAuthenticator,
}

const anyId = /(?<=\/)[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}(?=\/|$)/

export async function answerAuth(visit: Visit, backend: Backend): Promise<Response> {
  const path = visit.url.pathname.slice('/auth/v1'.length)
  try {
    const handler = handlers[`${visit.request.method} ${path.replace(anyId, '*')}`]
    if (!handler) throw new AuthProblem(404, 'not_found', 'Unknown path')
    const result = await handler({ ...visit, backend, id: anyId.exec(path)?.[0] ?? '' })
    return result instanceof Response ? result : Response.json(result)
  } catch (error) {
    if (error instanceof AuthProblem) return error.toResponse()
    throw error
  }
}
