import { Ban, Clock, HandCoins, PieChart } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { States } from '~/shared/records/states'
import type { Tone } from '~/shared/ui/tones'
import type { ValuationState } from '~/modules/legal/equity/shares'

export const roundTypes: Record<string, Text> = {
  pre_seed: text('equity:roundType.preSeed', 'Pre-seed'),
  seed: text('equity:roundType.seed', 'Seed'),
  series_a: text('equity:roundType.a', 'Series A'),
  series_b: text('equity:roundType.b', 'Series B'),
  series_c: text('equity:roundType.c', 'Series C or later'),
  other: text('equity:roundType.other', 'Other'),
}

export const roundStates: Record<string, { label: Text; tone: Tone }> = {
  planned: { label: text('equity:roundState.planned', 'Planned'), tone: 'neutral' },
  open: { label: text('equity:roundState.open', 'Open'), tone: 'blue' },
  closed: { label: text('equity:roundState.closed', 'Closed'), tone: 'green' },
  cancelled: { label: text('equity:state.cancelled', 'Cancelled'), tone: 'neutral' },
}

export const instrumentTypes: Record<string, Text> = {
  safe: text('equity:instrument.safe', 'SAFE'),
  convertible_note: text('equity:instrument.note', 'Convertible note'),
}

type ConvertibleState = 'outstanding' | 'converted' | 'repaid' | 'cancelled'
export const convertibleStates: States<ConvertibleState> = {
  outstanding: { label: text('equity:roundState.open', 'Open'), icon: Clock, tone: 'blue' },
  converted: { label: text('equity:convertible.became', 'Became shares'), icon: PieChart, tone: 'green' },
  repaid: { label: text('equity:convertible.repaid', 'Repaid'), icon: HandCoins, tone: 'neutral' },
  cancelled: { label: text('equity:state.cancelled', 'Cancelled'), icon: Ban, tone: 'neutral' },
}
export const convertibleState = (status: string): ConvertibleState | undefined =>
  Object.hasOwn(convertibleStates, status) ? (status as ConvertibleState) : undefined

export const valuationStates: Record<ValuationState, { label: Text; tone: Tone }> = {
  current: { label: text('equity:valuationState.current', 'Current'), tone: 'green' },
  expired: { label: text('equity:valuationState.expired', 'Expired'), tone: 'orange' },
  historical: { label: text('equity:valuationState.historical', 'Historical'), tone: 'neutral' },
}

/** What the company is worth with the money that came in; unknown until both are. */
export const postMoney = (preMoney: number | null, raised: number | null): number | null =>
  preMoney && raised && preMoney > 0 && raised > 0 ? preMoney + raised : null
