import { useTranslation } from 'react-i18next'
import type { Deal } from '~/modules/growth/services/deal'
import { dealQueries, pipelineQueries } from '~/modules/growth/services/dealQueries'
import { pickedCompanyId } from '~/modules/growth/services/pickedCompany'
import { useStageName } from '~/modules/growth/services/useStageName'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import type { Option } from '~/shared/ui/options'
import { announceWonDeals } from './announceWonDeals'
import { showMoves } from './showMoves'
import { useDealReader } from './useDealReader'

/** A company that is not there yet is made along. */
type NewDeal = Partial<Deal> & { company: Option | null }

/** A deal that is lost may say why. */
type Move = { ids: string[]; stage: string; lost_reason?: string | null }

/** Making, changing and deleting deals, and moving them from stage to stage. */
export function useDealChanges() {
  const { t } = useTranslation('crm')
  const reader = useDealReader()
  const stageName = useStageName()
  const { change, ...changes } = useRecordChanges<Deal, NewDeal>({
    kind: 'deal',
    table: 'hub_deals',
    lists: dealQueries,
    boards: pipelineQueries,
    nameOf: ({ name }) => name,
    begin: async ({ company, ...deal }, caller) => {
      const company_id = await pickedCompanyId(company, caller)
      const row = { name: '', value: 0, currency: 'USD', stage: 'lead', probability: 0, owner_id: caller.userId }
      return { ...row, ...deal, company_id }
    },
    show: (moved) => showMoves(reader, moved),
    onChanged: announceWonDeals,
    words: {
      notCreated: t('deals.notCreated', 'The deal could not be created'),
      deleted: (count) =>
        count === 1
          ? t('i18n.dealDeleted', 'Deal deleted')
          : t('deals.deleted', {
              defaultValue_one: '{{count}} deal deleted',
              defaultValue_other: '{{count}} deals deleted',
              count,
            }),
    },
  })
  const moveStage = ({ ids, ...values }: Move) => {
    const title =
      ids.length === 1
        ? t('i18n.dealUpdated', 'Deal updated')
        : t('deals.moved', {
            defaultValue_one: '{{count}} deal moved to {{stage}}',
            defaultValue_other: '{{count}} deals moved to {{stage}}',
            count: ids.length,
            stage: stageName(values.stage),
          })
    change.mutate({ changes: ids.map((id) => ({ id, ...values })), title })
  }
  return { ...changes, moveStage }
}
