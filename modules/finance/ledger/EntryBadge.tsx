import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { entryState } from './journal'

export function EntryBadge({ entry }: { entry: { is_reversed: boolean; entry_type: string } }) {
  const { t } = useTranslation()
  const { label, tone } = entryState(entry)
  return <StatusBadge status="posted" label={t(label.key, label.english)} variant={tone} />
}
