import * as v from 'valibot'
import { service, type Sql } from '~/backend/server/database/database'
import { sharedLimiter } from '~/backend/server/limiter'
import { ownAddress } from '~/backend/server/ownAddress'
import { accountByEmail, openAccount, type Account, type Newcomer } from './accounts'
import { challenge, email, readBody, type AuthCall, type AuthHandler } from './authCall'
import { AuthProblem } from './authProblem'
import { answerSession, redirectSignedIn, redirectWith } from './finishSignIn'
import { spendMailedToken, type MailedToken, type MailKind } from './mailedTokens'
import { hasSignedInFrom, mailLink } from './mailLink'
import { browserOf } from './signUpBrowser'

/** A link to this service, which signs the person in and leads on to where the application asked for. */
export function serviceLink({ url, backend }: AuthCall) {
  const redirectTo = ownAddress(url.searchParams.get('redirect_to'), backend.address)
  return (token: string, type: MailKind) =>
    `${backend.address}/auth/v1/verify?${new URLSearchParams({ token, type, redirect_to: redirectTo })}`
}

const data = v.optional(v.record(v.string(), v.unknown()))

export const mailSignInLink: AuthHandler = async (call) => {
  const wish = v.object({ email, data, create_user: v.optional(v.boolean(), true), ...challenge })
  const given = await readBody(call.request, wish)
  const newcomer = given.create_user ? { data: given.data } : undefined
  const codeChallenge = given.code_challenge
  await mailLink({ kind: 'magiclink', email: given.email, newcomer, codeChallenge, link: serviceLink(call) }, call)
  return {}
}

export const mailRecoveryLink: AuthHandler = async (call) => {
  const { code_challenge: codeChallenge, ...given } = await readBody(call.request, v.object({ email, ...challenge }))
  await mailLink({ kind: 'recovery', email: given.email, codeChallenge, link: serviceLink(call) }, call)
  return {}
}

/** The account that waits for its address to be confirmed: the one that was begun in this browser, or else the last. */
export async function pendingNewcomer(address: string, { request, backend }: Pick<AuthCall, 'request' | 'backend'>) {
  const [pending] = await backend.database.query<{ newcomer: Omit<Newcomer, 'email'> }>(
    `select newcomer from auth.mailed_tokens
     where email = $1 and kind = 'signup' and used_at is null
     order by newcomer ->> 'browser' is not distinct from $2 desc, created_at desc limit 1`,
    [address, browserOf(request, backend)],
  )
  return pending?.newcomer
}

export const mailAgain: AuthHandler = async (call) => {
  const given = await readBody(call.request, v.object({ email, type: v.literal('signup'), ...challenge }))
  const newcomer = await pendingNewcomer(given.email, call)
  const codeChallenge = given.code_challenge
  await mailLink({ kind: 'signup', email: given.email, newcomer, codeChallenge, link: serviceLink(call) }, call)
  return {}
}

type Given = Parameters<typeof spendMailedToken>[1]

async function accountOfMail(given: Given, call: AuthCall): Promise<{ account: Account; mailed: MailedToken }> {
  const { request, backend } = call
  return backend.database.transaction(service, async (sql) => {
    const mailed = await spendMailedToken(sql, given, backend.secrets.signingKey)
    const { passwordHash: typed, browser, ...about } = mailed.newcomer
    const isOwn = browser !== undefined && browser === browserOf(request, backend)
    // A first password from an administrator counts until its owner has chosen another one.
    const passwordHash = isOwn || mailed.kind === 'invite' ? typed : null
    const newcomer = { ...about, email: mailed.email, passwordHash, needsPassword: (typed && !isOwn) || undefined }
    return { account: await openAccount(sql, newcomer), mailed }
  })
}

const methodOf = ({ kind }: MailedToken) => (kind === 'recovery' ? 'recovery' : 'otp')

/** Six digits can be guessed, so an address has few tries from each machine. */
const codeTries = sharedLimiter('code', 10, 15 * 60_000)
/** From wherever they come: many machines together could try them all before a code runs out. */
const wrongOfAddress = sharedLimiter('codes', 20, 24 * 3_600_000)

/** Others can use up the tries of an address, but not those of a machine from which its owner has signed in. The link in the mail always opens. */
async function mayTry(database: Sql, address: string, from: string): Promise<boolean> {
  if (!(await codeTries.take(database, `${address} ${from}`))) return false
  const account = await accountByEmail(database, address)
  if (account && (await hasSignedInFrom(database, account, from))) return true
  return wrongOfAddress.take(database, address)
}

const proof = v.union([
  v.object({ type: v.string(), token_hash: v.string() }),
  v.object({ type: v.string(), email, token: v.string() }),
])

export const verifyMail: AuthHandler = async (call) => {
  const given = await readBody(call.request, proof)
  const { type } = given
  const signIn = async (wanted: Given) => {
    const { account, mailed } = await accountOfMail(wanted, call)
    return answerSession(call, account, methodOf(mailed))
  }
  if ('token_hash' in given) return signIn({ type, token: given.token_hash })
  const { database } = call.backend
  if (!(await mayTry(database, given.email, call.from))) {
    throw new AuthProblem(429, 'over_request_rate_limit', 'Too many wrong codes. Try again in a few minutes.')
  }
  const answer = await signIn({ type, email: given.email, code: given.token })
  await Promise.all([
    codeTries.giveBack(database, `${given.email} ${call.from}`),
    wrongOfAddress.giveBack(database, given.email),
  ])
  return answer
}

export const followMailedLink: AuthHandler = async (call) => {
  const { searchParams } = call.url
  const address = ownAddress(searchParams.get('redirect_to'), call.backend.address)
  const given = { type: searchParams.get('type') ?? '', token: searchParams.get('token') ?? '' }
  try {
    const { account, mailed } = await accountOfMail(given, call)
    const destination = { address, codeChallenge: mailed.code_challenge, type: mailed.kind }
    return await redirectSignedIn(call, account, methodOf(mailed), destination)
  } catch (error) {
    if (!(error instanceof AuthProblem)) throw error
    const { code, message } = error
    return redirectWith(address, { error: 'access_denied', error_code: code, error_description: message })
  }
}
