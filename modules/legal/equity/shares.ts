import { dayOf } from '~/packages/core/time/days'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { LegalEntity } from '~/shared/companies/companies'

type TransferCheck = { sellerShares?: number | null; transferShares: number }
type TransferAnswer = {
  ok: boolean
  reason?: 'invalid_shares' | 'insufficient_shares'
  sellerNewShares?: number
  sellerDeactivate: boolean
}

/** Whether somebody has as many shares as they give away. Who sells is looked up again where it is written. */
export function validateShareTransfer({ sellerShares, transferShares }: TransferCheck): TransferAnswer {
  const held = sellerShares ?? undefined
  const refuse = (reason: TransferAnswer['reason']) => ({
    ok: false,
    reason,
    sellerNewShares: held,
    sellerDeactivate: false,
  })
  if (!Number.isFinite(transferShares) || transferShares <= 0) return refuse('invalid_shares')
  if (held === undefined) return { ok: true, sellerDeactivate: false }
  if (transferShares > held) return refuse('insufficient_shares')
  const left = held - transferShares
  return { ok: true, sellerNewShares: left, sellerDeactivate: left === 0 }
}

type Valued = { valuation_date: string; effective_until: string | null }

/** The day that it is for whoever fills in a form of the register. */
export const equityToday = (): string => dayOf(new Date())

export type DatedShares = { day: string; change: number }

/** What somebody has on a day and on each since: so many shares they could give away then. */
export function sharesSince(moves: DatedShares[], day: string): number {
  const byDay = new Map([[day, 0]])
  for (const move of moves) {
    const since = move.day > day ? move.day : day
    byDay.set(since, (byDay.get(since) ?? 0) + move.change)
  }
  let held = 0
  const balances = [...byDay].toSorted(([one], [other]) => (one < other ? -1 : 1)).map(([, change]) => (held += change))
  return Math.min(...balances)
}

export type ValuationState = 'current' | 'expired' | 'historical'

/** Of the valuations, newest first: only the newest one can be current. */
export function valuationState({ effective_until }: Valued, index: number, today = equityToday()): ValuationState {
  if (effective_until && effective_until <= today) return 'expired'
  return index === 0 ? 'current' : 'historical'
}

export const currentValuationOf = <Row extends Valued>(newestFirst: Row[], today?: string): Row | null =>
  newestFirst[0] && valuationState(newestFirst[0], 0, today) === 'current' ? newestFirst[0] : null

/** Whether the company has taken money for new shares since it was valued. */
export const isBeforeRound = ({ valuation_date }: Pick<Valued, 'valuation_date'>, lastRound?: string | null) =>
  Boolean(lastRound && lastRound > valuation_date)

type PricedClass = Totals & { class_type: string; price_per_share: number | null; authorized: number }
type Worth = { fair_market_value: number; common_stock_fmv: number; metadata: Json }

/** Over how many shares a company was valued. Where nobody has noted that, today's count. */
export function valuedShares({ metadata }: Pick<Worth, 'metadata'>, today: number): number {
  const { fully_diluted_shares: noted } = jsonObject(metadata)
  return typeof noted === 'number' && noted > 0 ? noted : today
}

type SharePrice = { sharePrice: number; source: 'valuation' | 'class' | 'par' | 'none' }

/** What a share is worth, by the newest thing that says so. Valuers count all shares that there may soon be on that day: a later round changes nothing in it. */
export function sharePriceOf(
  valuation: Worth | null,
  classes: PricedClass[],
  company: Pick<LegalEntity, 'par_value'> | null,
): SharePrice & { totalAuthorizedShares: number } {
  const totalAuthorizedShares = classes.reduce((sum, { authorized }) => sum + authorized, 0)
  const diluted = valuation ? valuedShares(valuation, companyShares(classes).diluted) : 0
  const worth = valuation?.fair_market_value || valuation?.common_stock_fmv
  const priced = classes.find(({ class_type }) => class_type === 'common' || class_type === 'founder')
  const found = ((): SharePrice => {
    if (worth && diluted > 0) return { sharePrice: worth / diluted, source: 'valuation' }
    if (priced?.price_per_share) return { sharePrice: priced.price_per_share, source: 'class' }
    if (company?.par_value) return { sharePrice: company.par_value, source: 'par' }
    return { sharePrice: 0, source: 'none' }
  })()
  return { ...found, totalAuthorizedShares }
}

type Totals = { issued: number; pool: number }

/** Shares that are issued, and with those that are set aside or granted. */
export function companyShares(classes: Totals[]) {
  const issued = classes.reduce((sum, one) => sum + one.issued, 0)
  return { issued, diluted: classes.reduce((sum, one) => sum + one.pool, issued) }
}

export const percentOf = (shares: number, total: number): number => (total > 0 ? (shares / total) * 100 : 0)

export type Slice = {
  id: string
  kind: 'holder' | 'others' | 'pool'
  name: string
  shares: number
  classNames: string[]
}
export const mostSlices = 6

/** The largest holders, then all others as one, then the pool. `holders` come largest first. */
export function ownershipSlices(
  holders: Omit<Slice, 'kind'>[],
  totals: { issued: number; diluted: number },
  names: { others: string; pool: string },
): Slice[] {
  const pool = totals.diluted - totals.issued
  const room = mostSlices - (pool > 0 ? 1 : 0)
  const listed = holders.slice(0, holders.length > room ? room - 1 : room)
  const rest = totals.issued - listed.reduce((sum, { shares }) => sum + shares, 0)
  const more = (kind: 'others' | 'pool', shares: number): Slice[] =>
    shares > 0 ? [{ id: kind, kind, name: names[kind], shares, classNames: [] }] : []
  return [...listed.map((one) => ({ ...one, kind: 'holder' as const })), ...more('others', rest), ...more('pool', pool)]
}
