import { useTranslation } from '~/packages/core/languages/useTranslation'
import { newDeal, type Deal } from '~/shared/customers/deal'
import { dealQueries, pipelineQueries } from '~/modules/growth/services/dealQueries'
import { pickedCompanyId } from '~/shared/customers/pickedCompany'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import type { Option } from '~/shared/ui/options'
import { announceWonDeals } from './announceWonDeals'
import { showMoves } from './showMoves'
import { useDealReader } from './useDealReader'
import { useMoveStage } from './useMoveStage'

/** Making, changing and deleting deals, and moving them from stage to stage. */
export function useDealChanges() {
  const { t } = useTranslation('crm')
  const reader = useDealReader()
  const { change, ...changes } = useRecordChanges<Deal, Partial<Deal> & { company: Option | null }>({
    kind: 'deal',
    table: 'hub_deals',
    lists: dealQueries,
    boards: pipelineQueries,
    nameOf: ({ name }) => name,
    // A company that is not there yet is made along.
    begin: async ({ company, ...deal }, caller) => {
      const company_id = await pickedCompanyId(company, caller)
      return { ...newDeal, owner_id: caller.userId, ...deal, company_id }
    },
    show: (moved) => showMoves(reader, moved),
    onChanged: announceWonDeals,
    words: {
      notCreated: t('deals.notCreated', 'The deal could not be created'),
      deleted: (count) =>
        t('i18n.dealDeleted', {
          defaultValue_one: 'Deal deleted',
          defaultValue_other: '{{count}} deals deleted',
          count,
        }),
    },
  })
  return { ...changes, moveStage: useMoveStage(change.mutate) }
}
