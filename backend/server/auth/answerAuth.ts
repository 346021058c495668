import * as v from 'valibot'
import type { Backend, Visit } from '~/backend/server/backend'
import { readBody, type AuthHandler } from './authCall'
import { AuthProblem } from './authProblem'
import { changeOwnAccount, readOwnAccount, signOut } from './ownAccount'
import { signInWithPassword, signUp } from './passwordSignIn'
import { renewSession, sessionAnswer } from './sessions'

const renew: AuthHandler = async ({ request, backend }) => {
  const { refresh_token } = await readBody(request, v.object({ refresh_token: v.string() }))
  const { session, account } = await renewSession(refresh_token, backend)
  return sessionAnswer(session, account, backend)
}

const grants: Record<string, AuthHandler | undefined> = {
  password: signInWithPassword,
  refresh_token: renew,
}

const token: AuthHandler = async (call) => {
  const grant = grants[call.url.searchParams.get('grant_type') ?? '']
  if (!grant) throw new AuthProblem(400, 'validation_failed', 'This way to sign in is not offered')
  return grant(call)
}

const handlers: Record<string, AuthHandler | undefined> = {
  'POST /token': token,
  'POST /signup': signUp,
  'GET /user': readOwnAccount,
  'PUT /user': changeOwnAccount,
  'POST /logout': signOut,
}

export async function answerAuth(visit: Visit, backend: Backend): Promise<Response> {
  const path = visit.url.pathname.slice('/auth/v1'.length)
  try {
    const handler = handlers[`${visit.request.method} ${path}`]
    if (!handler) throw new AuthProblem(404, 'not_found', 'Unknown path')
    const result = await handler({ ...visit, backend })
    return result instanceof Response ? result : Response.json(result)
  } catch (error) {
    if (error instanceof AuthProblem) return error.toResponse()
    throw error
  }
}
