import { createHmac } from 'node:crypto'
import type { Backend } from '~/backend/server/backend'
import { outsideAddress } from '~/backend/server/connections/sendOutside'
import { countryDialPrefix } from '~/packages/core/contactCards/phoneNumbers'
import type { CallEnd } from './calls'

const settings = () => {
  const { TWILIO_ACCOUNT: account, TWILIO_KEY: key, TWILIO_KEY_SECRET: secret, TWILIO_APP: app } = process.env
  return account && key && secret && app ? { account, key, secret, app } : undefined
}

/** This copy has an account at the service that carries calls into the telephone network. */
export const hasProvider = (): boolean => settings() !== undefined

/** A country may have an account of its own, with the token that goes with it. It serves the numbers of that country. */
const countryAccounts = () =>
  Object.entries(process.env).flatMap(([name, account]) => {
    const country = /^TWILIO_ACCOUNT_([A-Z]{2})$/.exec(name)?.[1]
    const token = country && process.env[`TWILIO_TOKEN_${country}`]
    return country && account && token ? { prefix: countryDialPrefix(country), account, token } : []
  })

/** Each account signs what it tells us with its own token. */
export const countryTokens = (): string[] => countryAccounts().map(({ token }) => token)

export const providerLogin = (url = ''): string => {
  const own = countryAccounts().find(({ account }) => url.includes(`/Accounts/${account}/`))
  if (own) return `Basic ${Buffer.from(`${own.account}:${own.token}`).toString('base64')}`
  const { key, secret } = settings() ?? {}
  return `Basic ${Buffer.from(`${key}:${secret}`).toString('base64')}`
}

/** Where something of the account is found, such as "Calls.json". With a number, in the account of its country where that has one. */
export function accountAddress(path: string, number = ''): string {
  const own = countryAccounts().find(({ prefix }) => prefix && number.startsWith(prefix))
  return `https://api.twilio.com/2010-04-01/Accounts/${own?.account ?? settings()?.account}/${path}`
}

export type ProviderFields = Record<string, string | string[]>
const formOf = (fields: ProviderFields) =>
  new URLSearchParams(Object.entries(fields).flatMap(([name, value]) => [value].flat().map((one) => [name, one])))

/** Reads what stands at an address of the provider, or changes it by `fields`. Undefined where nothing can be heard. */
export const askProvider = (url: string, fields?: ProviderFields): Promise<Response | undefined> =>
  fetch(outsideAddress(url), {
    headers: { authorization: providerLogin(url) },
    ...(fields && { method: 'POST', body: formOf(fields) }),
    signal: AbortSignal.timeout(15_000),
  }).catch(() => undefined)

/** Where the provider tells of calls, and asks what to do. */
export const callsAddress = ({ address }: Backend): string => `${address}/functions/v1/service-call/twilio`

/** The same for a step of a call that has begun. */
export const stepAddress = (backend: Backend, step: string, call: string, number?: string): string =>
  `${callsAddress(backend)}?${new URLSearchParams({ step, call, ...(number && { number }) })}`

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url')
const passLasts = 3600

/** The pass by which the browser of one person reaches the provider. It only calls: what comes in is told by us. */
export function voicePass(identity: string, now = Math.floor(Date.now() / 1000)): string | undefined {
  const known = settings()
  if (!known) return undefined
  const { account, key, secret, app } = known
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
export async function askForEnd(sid: string): Promise<{ status: CallEnd; endedAt: Date | null } | undefined> {
  const answer = await askProvider(accountAddress(`Calls/${sid}.json`))
  if (answer?.status === 404) return { status: 'failed', endedAt: null }
  const told: { status?: string; end_time?: string | null } = answer?.ok ? await answer.json().catch(() => ({})) : {}
  const status = providerEnds[told.status ?? '']
  if (!status) return undefined
  const endedAt = new Date(told.end_time ?? '')
  return { status, endedAt: Number.isNaN(endedAt.getTime()) ? null : endedAt }
}

/** Hangs up, also where it only rings. */
export const endProviderCall = (sid: string): Promise<Response | undefined> =>
  askProvider(accountAddress(`Calls/${sid}.json`), { Status: 'completed' })
