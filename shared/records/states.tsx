import type { LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import type { Option } from '~/shared/ui/options'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { StatusPills } from '~/shared/ui/StatusPills'
import type { Tone } from '~/shared/ui/tones'

/** The states that a kind of record goes through, as plain data beside its rules. */
export type States<State extends string> = Record<State, { label: Text; icon: LucideIcon; tone: Tone }>

const entriesOf = <State extends string>(states: States<State>) =>
  Object.entries(states) as [State, States<State>[State]][]

/** How many records there are in each state, and in all. */
export async function countStates<State extends string>(
  states: States<State>,
  count: (state?: State) => Promise<number>,
): Promise<Record<'all' | State, number>> {
  const names = entriesOf(states).map(([state]) => state)
  const [all, ...counts] = await Promise.all([count(), ...names.map(count)])
  return Object.fromEntries([['all', all], ...names.map((state, index) => [state, counts[index]])])
}

type BadgeProps<State extends string> = {
  states: States<State>
  /** Undefined for one that another system has brought along. */
  state: State | undefined
  stored: string | null
}

export function StateBadge<State extends string>({ states, state, stored }: BadgeProps<State>) {
  const { t } = useTranslation()
  if (!state) return <StatusBadge status={stored ?? ''} variant="neutral" />
  const { label, tone } = states[state]
  return <StatusBadge status={state} label={t(label.key, label.english)} variant={tone} />
}

/** For a field in which the state is chosen. */
export function useStateOptions<State extends string>(states: States<State>): Option<State>[] {
  const { t } = useTranslation()
  return entriesOf(states).map(([value, { label, tone }]) => ({ value, label: t(label.key, label.english), tone }))
}

type PillsProps<State extends string> = {
  states: States<State>
  /** "All", with its sign. */
  all: { label: Text; icon: LucideIcon }
  value: 'all' | State
  onChange: (value: 'all' | State) => void
  counts: Partial<Record<'all' | State, number>> | undefined
}

/** Stands above a list in place of tabs. */
export function StatePills<State extends string>({ states, all, value, onChange, counts }: PillsProps<State>) {
  const { t } = useTranslation()
  const pill = <Value extends string>(
    own: Value,
    { label, icon, tone }: { label: Text; icon: LucideIcon; tone?: Tone },
  ) => ({
    value: own,
    label: t(label.key, label.english),
    icon,
    tone,
  })
  return (
    <StatusPills
      label={t('common:statusLabel', 'Status')}
      pills={[
        pill<'all' | State>('all', all),
        ...entriesOf(states).map(([state, look]) => pill<'all' | State>(state, look)),
      ]}
      value={value}
      onChange={onChange}
      counts={counts}
    />
  )
}
