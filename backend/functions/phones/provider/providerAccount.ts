import { createHmac } from 'node:crypto'
import type { Backend } from '~/backend/server/backend'
import { outsideAddress } from '~/backend/server/connections/sendOutside'
import type { CallEnd } from './calls'

const setting = (name: string, country?: string) => process.env[`TWILIO_${name}${country ? `_${country}` : ''}`]

/** With these browsers call through an account. */
function voiceOf(country?: string) {
  const [key, secret, app] = ['KEY', 'KEY_SECRET', 'APP'].map((name) => setting(name, country))
  return key && secret && app ? { key, secret, app } : undefined
}

/** This copy has an account at the service that carries calls into the telephone network. */
export const hasProvider = (): boolean => Boolean(setting('ACCOUNT') && voiceOf())

/**
 * An account knows only its own numbers, and the calls and texts that go over them. So each number and each call remembers by
 * which one it is served: by the main account, or by that of a country, which goes by its name at the provider.
 */
export type ServedBy = string | null

/** By which account it is served what the provider tells of `sid`. */
export const servedBy = (sid?: string | null): ServedBy => (sid && sid !== setting('ACCOUNT') ? sid : null)

/** A country may have an account of its own, with the token that goes with it. */
const countryAccounts = () =>
  Object.keys(process.env).flatMap((name) => {
    const country = /^TWILIO_ACCOUNT_([A-Z]{2})$/.exec(name)?.[1]
    const [sid, token] = [country && servedBy(setting('ACCOUNT', country)), country && setting('TOKEN', country)]
    return country && sid && token ? { country, sid, token, voice: voiceOf(country) } : []
  })
const accountNamed = (sid?: ServedBy) => countryAccounts().find((one) => one.sid === sid)

/** The account in which a country gets new numbers. */
export const accountOfCountry = (country: string): ServedBy =>
  countryAccounts().find((one) => one.country === country && one.voice)?.sid ?? null

/** All accounts that hold numbers, or those where one of a country may be. */
export const providerAccounts = (country?: string): ServedBy[] => [
  ...new Set([
    null,
    ...countryAccounts().flatMap((one) => (one.voice && (country ?? one.country) === one.country ? one.sid : [])),
  ]),
]

/** Each account of a country signs what it tells us with its own token. */
export const signingToken = (sid: string | null): string | undefined => accountNamed(sid)?.token

export const basicLogin = (name?: string, secret?: string): string =>
  `Basic ${Buffer.from(`${name}:${secret}`).toString('base64')}`

export function providerLogin(account?: ServedBy): string {
  const own = accountNamed(account)
  return own ? basicLogin(own.sid, own.token) : basicLogin(setting('KEY'), setting('KEY_SECRET'))
}

/** The account to which an address of the provider belongs. */
export const accountIn = (url: string): ServedBy => servedBy(/\/Accounts\/(\w+)/.exec(url)?.[1])

/** Where something of an account is found, such as "Calls.json". */
export const accountAddress = (path: string, account: ServedBy = null): string =>
  `https://api.twilio.com/2010-04-01/Accounts/${account ?? setting('ACCOUNT')}/${path}`

export type ProviderFields = Record<string, string | string[]>
const formOf = (fields: ProviderFields) =>
  new URLSearchParams(Object.entries(fields).flatMap(([name, value]) => [value].flat().map((one) => [name, one])))

/** Reads what stands at an address of the provider, or changes it by `fields`. Undefined where nothing can be heard. */
export const askProvider = (
  url: string,
  fields?: ProviderFields,
  login = providerLogin(accountIn(url)),
): Promise<Response | undefined> =>
  fetch(outsideAddress(url), {
    headers: { authorization: login },
    ...(fields && { method: 'POST', body: formOf(fields) }),
    signal: AbortSignal.timeout(15_000),
  }).catch(() => undefined)

/** Where the provider tells of calls, and asks what to do. */
export const callsAddress = ({ address }: Backend): string => `${address}/functions/v1/service-call/twilio`

/** Leads the calls and texts of a number that an account holds here. */
export async function leadHere(backend: Backend, sid: string, account: ServedBy): Promise<boolean> {
  const VoiceUrl = callsAddress(backend)
  const lead = { VoiceUrl, VoiceMethod: 'POST', SmsUrl: VoiceUrl, SmsMethod: 'POST' }
  return (await askProvider(accountAddress(`IncomingPhoneNumbers/${sid}.json`, account), lead))?.ok === true
}

/** The same for a step of a call that has begun. */
export const stepAddress = (backend: Backend, step: string, call: string, number?: string): string =>
  `${callsAddress(backend)}?${new URLSearchParams({ step, call, ...(number && { number }) })}`

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url')
const passLasts = 3600

/** The pass by which the browser of one person reaches the provider. It only calls: what comes in is told by us. */
export function voicePass(identity: string, served: ServedBy, now = Math.floor(Date.now() / 1000)): string | undefined {
  const [account, voice] = served ? [served, accountNamed(served)?.voice] : [setting('ACCOUNT'), voiceOf()]
  if (!account || !voice) return undefined
  const { key, secret, app } = voice
  const head = encode({ alg: 'HS256', typ: 'JWT', cty: 'twilio-fpa;v=1' })
  const grants = { identity, voice: { outgoing: { application_sid: app } } }
  const claims = encode({ jti: `${key}-${now}`, iss: key, sub: account, iat: now, exp: now + passLasts, grants })
  return `${head}.${claims}.${createHmac('sha256', secret).update(`${head}.${claims}`).digest('base64url')}`
}

/** Its names for how a call ended. */
export const providerEnds: Record<string, CallEnd> = {
  completed: 'completed',
  busy: 'busy',
  'no-answer': 'no_answer',
  failed: 'failed',
  canceled: 'canceled',
}

/** How a call ended, by the provider's own records. Undefined while it goes on, or where nothing can be heard. */
export async function askForEnd(
  sid: string,
  account: ServedBy,
): Promise<{ status: CallEnd; endedAt: Date | null } | undefined> {
  const answer = await askProvider(accountAddress(`Calls/${sid}.json`, account))
  if (answer?.status === 404) return { status: 'failed', endedAt: null }
  const told: { status?: string; end_time?: string | null } = answer?.ok ? await answer.json().catch(() => ({})) : {}
  const status = providerEnds[told.status ?? '']
  if (!status) return undefined
  const endedAt = new Date(told.end_time ?? '')
  return { status, endedAt: Number.isNaN(endedAt.getTime()) ? null : endedAt }
}

/** Hangs up, also where it only rings. */
export const endProviderCall = (sid: string, account: ServedBy): Promise<Response | undefined> =>
  askProvider(accountAddress(`Calls/${sid}.json`, account), { Status: 'completed' })
