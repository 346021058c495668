/*
 * Tells which one state an edge function is shown in, and whether it still counts as used.
 * `stateOfFunction` turns three stored columns into a key of `functionStates`, which holds the
 * label, icon and tone for it. Separately, `retiringReason` asks `isInUse` and puts the same
 * figures into a sentence. Nothing here reads data; rows and usage figures are passed in.
 */
import { Archive, CircleCheck, CircleDashed, CircleX, History, Layers } from 'lucide-react'
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

export type FunctionState = 'healthy' | 'failed' | 'older' | 'unchecked' | 'retired'

export const functionStates: States<FunctionState> = {
  healthy: { label: text('rollout:states.healthy', 'Works'), icon: CircleCheck, tone: 'green' },
  failed: { label: text('rollout:states.failed', 'Fails'), icon: CircleX, tone: 'red' },
  older: { label: text('rollout:states.older', 'Rolled back'), icon: History, tone: 'amber' },
  unchecked: { label: text('rollout:states.unchecked', 'Not checked'), icon: CircleDashed, tone: 'neutral' },
  retired: { label: text('rollout:states.retired', 'Retired'), icon: Archive, tone: 'neutral' },
}
export const allFunctions = { label: text('rollout:states.all', 'All'), icon: Layers }

type Row = { status: string; chosen_version: number | null; last_health_status: string | null }

/** What matters most about a function. */
export function stateOfFunction({ status, chosen_version, last_health_status }: Row): FunctionState {
  // The order of these checks is the ranking. An active function with chosen version 2 and a
  // failed check is `failed`, not `older`, and a retired one stays `retired` whatever its last
  // check said.
  if (status === 'deprecated') return 'retired'
  if (last_health_status === 'failed') return 'failed'
  if (chosen_version !== null) return 'older'
  return last_health_status === 'healthy' ? 'healthy' : 'unchecked'
}

/**
 * The filter id `state` is the key under which `functionsPageQuery` looks up the chosen state, so
 * the two must change together.
 */
export const functionList: RecordList = {
  id: 'edge-functions',
  name: text('nav:functions', 'Functions'),
  href: '/super-admin/functions',
  sort: 'function_slug',
  filters: [
    { id: 'state', kind: 'choice', label: text('common:statusLabel', 'Status') },
    { id: 'tab', kind: 'choice', label: text('common:sections', 'Sections') },
  ],
}

/** How much a function is used. */
export type FunctionUsage = {
  slug: string
  callers: number
  invocations7d: number
  invocations30d: number
  lastInvokedAt: string | null
}

/**
 * The date of the last call does not count: a function last called 40 days ago, with no callers,
 * is not in use.
 */
export const isInUse = ({ callers, invocations7d, invocations30d }: FunctionUsage): boolean =>
  callers > 0 || invocations7d > 0 || invocations30d > 0

/** Why a function is retired, with what was known of its use at that moment. It stands in its events. */
export function retiringReason(usage: FunctionUsage): string {
  const isUsed = isInUse(usage)
  // Zero figures stay in the text because they are part of non-empty strings. Only a missing date
  // and a `false` flag are dropped by the filter.
  const items = [
    `callers=${usage.callers}`,
    `invocations_7d=${usage.invocations7d}`,
    `invocations_30d=${usage.invocations30d}`,
    usage.lastInvokedAt && `last_invoked_at=${usage.lastInvokedAt}`,
    isUsed && 'forced_override=true',
  ].filter(Boolean)
  const known = items.join(', ')
  return isUsed ? `Forced deprecation despite active usage (${known})` : `Verified unused: ${known}`
}
