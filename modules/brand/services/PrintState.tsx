import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { printStates } from './printOrders'

/** How far a print order is. */
export function PrintState({ status }: { status: string }) {
  const { t } = useTranslation()
  const state = printStates[status] ?? printStates.pending!
  return <StatusBadge status={status} label={t(state.label.key, state.label.english)} variant={state.tone} />
}
