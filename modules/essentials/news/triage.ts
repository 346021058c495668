import { jsonIn } from '~/packages/core/ai/jsonIn'
import type { Tier } from '~/shared/catchUp/priority'
import type { CatchUpItem } from './catchUp'
import { tiers } from './mergeItems'

export type TriageItem = Pick<CatchUpItem, 'id' | 'source' | 'sender' | 'title' | 'preview' | 'baselineTier'>
export type Triage = ReadonlyMap<string, { tier: Tier; reason: string }>

export const triageTask =
  'You triage a unified inbox into urgent | important | fyi. urgent = the user must act now / time-sensitive / awaiting their reply. important = relevant activity they\'re part of. fyi = passive awareness. Return ONLY a JSON array [{"id":"...","tier":"urgent|important|fyi","reason":"<=8 words"}], one object per input id, no prose.'

/** What an AI is told of the entries: their first words, and no more. */
export const triageQuestion = (items: TriageItem[]): string =>
  JSON.stringify(
    items.map(({ id, source, sender, title, preview, baselineTier }) => ({
      id,
      source,
      from: sender.slice(0, 60),
      title: title.slice(0, 120),
      preview: preview.slice(0, 140),
      baseline: baselineTier,
    })),
  )

export const tokensFor = (count: number): number => Math.min(800, 60 * count)

/** The order that an AI proposes, whatever words stand around it. */
export function parseTriageAnswer(answer: string): Triage | undefined {
  let list: unknown
  try {
    list = JSON.parse(jsonIn(answer, ['[', ']']))
  } catch {
    return undefined
  }
  if (!Array.isArray(list)) return undefined
  const found = list.flatMap((one: { id?: unknown; tier?: unknown; reason?: unknown } | null) => {
    const tier = tiers.find((known) => known === one?.tier)
    if (typeof one?.id !== 'string' || !tier) return []
    return [[one.id, { tier, reason: typeof one.reason === 'string' ? one.reason.slice(0, 60) : '' }] as const]
  })
  return found.length > 0 ? new Map(found) : undefined
}

/** The entries in the finer order. What wants nothing of anybody stays where it is. */
export function withTriage(items: CatchUpItem[], triage: Triage): CatchUpItem[] {
  if (triage.size === 0) return items
  return items.map((item) => {
    const found = triage.get(item.id)
    if (!found || (item.source === 'offer' && item.ref.isPassive)) return item
    return { ...item, baselineTier: found.tier, reason: found.reason || item.reason }
  })
}
