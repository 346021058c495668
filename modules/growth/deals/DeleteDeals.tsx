import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Deal } from '~/shared/customers/deal'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { dealTiesQuery } from '~/modules/growth/services/deals/dealsData'
import { useDealChanges } from '~/modules/growth/services/deals/useDealChanges'

type Props = {
  deals: Pick<Deal, 'id' | 'name'>[]
  onClose: () => void
  onDeleted?: () => void
}

/** Asks before deals are deleted for good, and says what goes with them and what stays. */
export function DeleteDeals({ deals, onClose, onDeleted }: Props) {
  const { t } = useTranslation('crm')
  const { remove } = useDealChanges()
  const ids = deals.map((deal) => deal.id)
  const { data: ties } = useQuery(dealTiesQuery(ids))
  const sentences = [
    t('deals.final', 'This cannot be undone.'),
    ties?.activities &&
      t('deals.activitiesGo', {
        count: ties.activities,
        defaultValue_one: '1 call, email or note is deleted too.',
        defaultValue_other: '{{count}} calls, emails and notes are deleted too.',
      }),
    ties?.tasks &&
      t('deals.tasksGo', {
        count: ties.tasks,
        defaultValue_one: '1 follow-up is deleted too.',
        defaultValue_other: '{{count}} follow-ups are deleted too.',
      }),
    ties?.invoices &&
      t('deals.invoicesStay', {
        count: ties.invoices,
        defaultValue_one: '1 invoice stays, without this deal.',
        defaultValue_other: '{{count}} invoices stay, without this deal.',
      }),
  ]
  return (
    <ConfirmDialog
      title={
        deals.length === 1
          ? t('deals.deleteOne', 'Delete {{name}}?', { name: deals[0]?.name })
          : t('deals.deleteMany', 'Delete {{count}} deals?', { count: deals.length })
      }
      text={sentences.filter(Boolean).join(' ')}
      action={t('common:delete', 'Delete')}
      onConfirm={() => {
        remove.mutate(ids)
        onClose()
        onDeleted?.()
      }}
      onClose={onClose}
    />
  )
}
