import * as v from 'valibot'
import { service, type Sql } from '~/backend/server/database/database'
import { ownAddress } from '~/backend/server/ownAddress'
import { readText } from '~/backend/server/readText'
import { isAtThisMachine } from '~/backend/server/pages/isAtThisMachine'
import { accountById, openAccount, type Account } from './accounts'
import { challenge, email, type AuthCall, type AuthHandler } from './authCall'
import { AuthProblem } from './authProblem'
import { consentPage, refusalPage, type Person } from './consentPage'
import { redirectSignedIn } from './finishSignIn'
import { readToken, signToken } from './tokens'

const providers: Record<string, string | undefined> = { google: 'Google', azure: 'Microsoft', apple: 'Apple' }

/** What the application may offer. Whoever reaches the consent page can be anybody, so it opens at this machine only. */
export const readSettings: AuthHandler = async (call) => {
  const isOffered = isAtThisMachine(call, call.backend)
  const external = Object.fromEntries(Object.keys(providers).map((name) => [name, isOffered]))
  return { external: { email: true, ...external }, disable_signup: false, mailer_autoconfirm: false }
}

/** Addresses under `.example` belong to the sample people and to nobody else. */
function samplePeople(sql: Sql): Promise<Person[]> {
  return sql.query<Person>(
    `select u.id, u.email, coalesce(p.display_name, u.email) as name, p.job_title as job
     from auth.users u left join profiles p on p.user_id = u.id
     where u.email like '%.example'
     order by exists (select from memberships m where m.user_id = u.id) desc, u.created_at, name limit 40`,
  )
}

const request = v.object({
  provider: v.string(),
  address: v.string(),
  codeChallenge: v.optional(v.string()),
})

/** The form brings back where the person came from, under a seal: nobody else can make one. */
const sealKey = ({ backend }: AuthCall) => `consent:${backend.secrets.signingKey}`

export const askConsent: AuthHandler = async (call) => {
  const { url, backend } = call
  const provider = url.searchParams.get('provider') ?? ''
  const name = providers[provider]
  const given = v.safeParse(v.object(challenge), Object.fromEntries(url.searchParams))
  if (!name || !given.success) return refusalPage('Unsupported provider: it is not set up here.')
  if (!isAtThisMachine(call, backend))
    return refusalPage(`Signing in with ${name} works only on the machine that runs Zorvex.`)
  const address = ownAddress(url.searchParams.get('redirect_to'), backend.address)
  const wanted: v.InferOutput<typeof request> = { provider, address, codeChallenge: given.output.code_challenge }
  const seal = signToken({ ...wanted, exp: Math.floor(Date.now() / 1000) + 600 }, sealKey(call))
  return consentPage({ provider: name, people: await samplePeople(backend.database), seal, address })
}

const choice = v.union([
  v.object({ person: v.pipe(v.string(), v.uuid()) }),
  v.object({ email, name: v.pipe(v.string(), v.trim(), v.maxLength(200)) }),
])

export const giveConsent: AuthHandler = async (call) => {
  const form = Object.fromEntries(new URLSearchParams(await readText(call.request, 100_000)))
  const sealed = v.safeParse(request, readToken(form.seal ?? '', sealKey(call), new Date()))
  const chosen = v.safeParse(choice, form)
  if (!sealed.success || !isAtThisMachine(call, call.backend))
    return refusalPage('This page has run out. Go back and start again.')
  if (!chosen.success) return refusalPage('Go back and type a name and an address.')
  const { provider, address, codeChallenge } = sealed.output
  const account = await call.backend.database.transaction(service, async (sql) => {
    const found = await accountOfChoice(sql, chosen.output, provider)
    if (!found) throw new AuthProblem(404, 'user_not_found', 'This account no longer exists')
    await rememberProvider(sql, found, provider)
    return accountById(sql, found.id)
  })
  if (!account) throw new AuthProblem(404, 'user_not_found', 'This account no longer exists')
  return redirectSignedIn(call, account, 'oauth', { address, codeChallenge })
}

function accountOfChoice(
  sql: Sql,
  chosen: v.InferOutput<typeof choice>,
  provider: string,
): Promise<Account | undefined> {
  if ('person' in chosen) return accountById(sql, chosen.person)
  return openAccount(sql, { email: chosen.email, provider, data: { full_name: chosen.name } })
}

async function rememberProvider(sql: Sql, { id, raw_app_meta_data }: Account, provider: string): Promise<void> {
  const known = raw_app_meta_data.providers ?? ['email']
  if (known.includes(provider)) return
  await sql.query('update auth.users set raw_app_meta_data = raw_app_meta_data || $2 where id = $1', [
    id,
    { providers: [...known, provider] },
  ])
}
