import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { dollar, limits, spendToday } from '~/backend/server/limits'
import { askForNumbers, type NumberKind, priceOfNumber } from './numbersForSale'
import { hasProvider } from './providerAccount'

export type Order =
  | { what: 'call'; to: string; from: string }
  | { what: 'number'; country: string; type: NumberKind }
  /** Carriers look at each company that wants to send texts to the United States. */
  | { what: 'registration' }

/** The provider lets nobody talk longer, in seconds. */
export const longestCall = 4 * 3600

/** In dollars. Satellites and numbers that earn by being called cost more. */
const dearestMinute = 0.5
/** The same for what the provider's list has no price for. */
export const usualPrices = { number: 5, registration: 15 }

const notOpen = 'Telephony isn’t open yet for your company. Whoever runs the platform opens it'
const isUsedUp = 'Your company has used up what it has for calls and numbers today. Try again tomorrow'

/** Whether an operator has opened telephony for a company. */
export async function isOpened(database: Sql, workspaceId: string): Promise<boolean> {
  const asked = 'select internal.is_telephony_open($1) as "isOpen"'
  return (await database.query<{ isOpen: boolean }>(asked, [workspaceId]))[0]?.isOpen === true
}

/** Whether a company may have the provider do anything. Where none is connected nobody pays. */
export const isTelephonyOpen = async (database: Sql, workspaceId: string): Promise<boolean> =>
  !hasProvider() || isOpened(database, workspaceId)

/** What is ordered now costs nothing by itself, and more later: a number that the account holds, or a call that comes in. */
export async function requireTelephony(database: Sql, workspaceId: string): Promise<void> {
  if (!(await isTelephonyOpen(database, workspaceId))) throw new FunctionProblem(403, notOpen)
}

type Rate = { current_price: string; origination_prefixes?: string[] }

/** What a minute costs, in dollars. It may depend on where the call comes from. */
async function priceOfMinute(to: string, from: string): Promise<number | undefined> {
  const list = `https://pricing.twilio.com/v2/Voice/Numbers/${encodeURIComponent(to)}`
  const { outbound_call_prices: rates = [] } = await askForNumbers<{ outbound_call_prices: Rate[] }>(
    `${list}?${new URLSearchParams({ OriginationNumber: from })}`,
  )
  const prices = rates.map(({ current_price }) => Number(current_price)).filter(Number.isFinite)
  return prices.length > 0 ? Math.max(...prices) : undefined
}

async function priceOf(order: Order): Promise<number> {
  if (order.what === 'registration') return usualPrices.registration
  if (order.what === 'number')
    return (await priceOfNumber(order.country, order.type)).monthlyPrice ?? usualPrices.number
  const minute = await priceOfMinute(order.to, order.from)
  if (minute === undefined || minute > dearestMinute)
    throw new FunctionProblem(422, 'Calls to this number cost too much. Choose another number')
  return minute
}

/** What was agreed: the price in parts of a dollar, of a call for each minute, and for how many seconds that may last. */
export type Agreed = { price: number; seconds: number }

/**
 * Stands before everything that the telephone provider is told to do at the platform's cost. It counts a number's first month or a
 * call's first minute, and throws in the words for people where that is not left. Ask outside of transactions.
 */
export async function mayOrder(database: Sql, workspaceId: string, order: Order): Promise<Agreed> {
  if (!hasProvider()) return { price: 0, seconds: longestCall }
  await requireTelephony(database, workspaceId)
  const price = Math.ceil((await priceOf(order)) * dollar)
  const most = limits.telephonyInDay.company
  if (!(await spendToday(database, 'telephonyInDay', workspaceId, price, most)))
    throw new FunctionProblem(429, isUsedUp)
  const [day] = await database.query<{ spent: string }>(`select internal.spent_today('telephonyInDay', $1) as spent`, [
    workspaceId,
  ])
  const minutes = 1 + Math.floor((most - Number(day?.spent)) / Math.max(price, 1))
  return { price, seconds: Math.min(minutes * 60, longestCall) }
}

/** For what the provider did not do. */
export const takeBack = (database: Sql, workspaceId: string, { price }: Pick<Agreed, 'price'>) =>
  spendToday(database, 'telephonyInDay', workspaceId, -price, 0)

/** The same around what is then done: where that is refused or fails, nothing was ordered, and nothing counts. */
export async function orderWith<T>(
  database: Sql,
  workspaceId: string,
  order: Order,
  work: (agreed: Agreed) => Promise<T>,
): Promise<T> {
  const agreed = await mayOrder(database, workspaceId, order)
  try {
    return await work(agreed)
  } catch (error) {
    if (agreed.price > 0) await takeBack(database, workspaceId, agreed)
    throw error
  }
}

/** Keeps what was agreed for one end of a call, whose further minutes are counted as they begin. */
export const keepAgreed = (sql: Sql, callId: string, number: string, { price, seconds }: Agreed) =>
  sql.query(
    'insert into internal.paid_calls (call_id, number, minute, seconds) values ($1, $2, $3, $4) on conflict do nothing',
    [callId, number, price, seconds],
  )

/** Nobody pays for a call that was not answered. */
export async function takeBackCall(sql: Sql, callId: string): Promise<void> {
  const [unused] = await sql.query<{ workspace_id: string; price: string }>(
    `with gone as (delete from internal.paid_calls where call_id::text = $1 returning call_id, minute * minutes as price)
     select l.workspace_id, sum(price)::text as price from gone join hub_communication_logs l on l.id = call_id group by 1`,
    [callId],
  )
  if (unused) await takeBack(sql, unused.workspace_id, { price: Number(unused.price) })
}

/** Counts the minutes of a call that have begun since; false when the day has no more, and the call has to end. */
export async function payMinutes(sql: Sql, callId: string): Promise<boolean> {
  const [due] = await sql.query<{ workspace_id: string; price: string }>(
    `with talked as (
       select p.number, l.workspace_id, p.minute, p.minutes as paid,
         ceil(coalesce(l.duration_seconds, extract(epoch from now() - l.answered_at)) / 60)::int as begun
       from internal.paid_calls p join hub_communication_logs l on l.id = p.call_id
       where p.call_id = $1 and l.answered_at is not null and (l.direction = 'outbound' or l.answered_number = p.number) for update of p),
     noted as (update internal.paid_calls p set minutes = t.begun from talked t
       where p.call_id = $1 and p.number = t.number and t.begun > t.paid returning t.workspace_id, t.minute * (t.begun - t.paid) as price)
     select workspace_id, sum(price)::text as price from noted group by workspace_id`,
    [callId],
  )
  if (!due || Number(due.price) === 0) return true
  return spendToday(sql, 'telephonyInDay', due.workspace_id, Number(due.price), limits.telephonyInDay.company)
}
