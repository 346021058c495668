import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Deal } from '~/shared/customers/deal'
import { useStageName } from '~/shared/customers/useStageName'
import type { Change } from '~/shared/records/recordKind'

/** A deal that is lost may say why. */
type Move = { ids: string[]; stage: string; lost_reason?: string | null }

/** Moves any number of deals to a stage, and says so. */
export function useMoveStage(change: (told: { changes: Change<Deal>[]; title: string }) => void) {
  const { t } = useTranslation('crm')
  const stageName = useStageName()
  return ({ ids, ...values }: Move) =>
    change({
      changes: ids.map((id) => ({ id, ...values })),
      title:
        ids.length === 1
          ? t('i18n.dealUpdated', 'Deal updated')
          : t('deals.moved', {
              defaultValue_one: '{{count}} deal moved to {{stage}}',
              defaultValue_other: '{{count}} deals moved to {{stage}}',
              count: ids.length,
              stage: stageName(values.stage),
            }),
    })
}
