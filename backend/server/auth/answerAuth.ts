import { randomBytes } from 'node:crypto'
import type { Backend, Visit } from '~/backend/server/backend'
import { hashPassword, isPassword } from './passwords'
import { callerOf, signToken } from './tokens'

type Account = { id: string; email: string; encrypted_password: string | null; raw_user_meta_data: object }

const tokenLife = 3600

function problem(status: number, code: string, message: string): Response {
  return Response.json({ code, message }, { status, headers: { 'x-supabase-api-version': '2024-01-01' } })
}

/** Takes as long for an unknown address as for a known one. */
const decoy = hashPassword('nobody has this password')

export async function answerAuth({ request, url }: Visit, backend: Backend): Promise<Response> {
  const path = url.pathname.slice('/auth/v1'.length)
  if (path === '/token' && url.searchParams.get('grant_type') === 'password') {
    const { email, password } = await request.json()
    const [account] = await backend.database.query<Account>(
      'select id, email, encrypted_password, raw_user_meta_data from auth.users where lower(email) = lower($1)',
      [email],
    )
    const isRight = await isPassword(String(password), account?.encrypted_password ?? (await decoy))
    if (!account || !isRight) return problem(400, 'invalid_credentials', 'Invalid login credentials')
    return Response.json(session(account, backend))
  }
  const caller = callerOf(request, backend.secrets.signingKey)
  if (caller?.role !== 'authenticated') return problem(401, 'bad_jwt', 'Sign in first')
  if (path === '/logout') return new Response(null, { status: 204 })
  return problem(404, 'not_found', 'Unknown path')
}

function session(account: Account, { secrets }: Backend) {
  const expires = Math.floor(Date.now() / 1000) + tokenLife
  const claims = { sub: account.id, email: account.email, role: 'authenticated', exp: expires }
  return {
    access_token: signToken(claims, secrets.signingKey),
    token_type: 'bearer',
    expires_in: tokenLife,
    expires_at: expires,
    refresh_token: randomBytes(16).toString('hex'),
    user: { id: account.id, aud: 'authenticated', email: account.email, user_metadata: account.raw_user_meta_data },
  }
}
