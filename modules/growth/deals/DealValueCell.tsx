import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Deal } from '~/shared/customers/deal'
import type { StageMappings } from '~/shared/customers/dealStages'
import { useDealStageMappings } from '~/shared/customers/useDealStageMappings'
import { writeMoney } from '~/shared/ui/money'
import { Tooltip } from '~/shared/ui/Tooltip'
import { needsRealValue } from '~/modules/growth/services/deals/deals'

type Props = { deal: Pick<Deal, 'stage' | 'value' | 'currency'>; mappings: StageMappings }

export const DealValueCell = ({ deal }: Pick<Props, 'deal'>) => (
  <DealValue deal={deal} mappings={useDealStageMappings()} />
)

/** What a deal is worth, and whether somebody still has to say it. */
export function DealValue({ deal, mappings }: Props) {
  const { t, i18n } = useTranslation('crm')
  const isPlaceholder = needsRealValue(deal, mappings)
  return (
    <span className="tnum inline-flex items-center gap-1.5">
      {deal.value ? (
        <bdi>{writeMoney(deal.value, deal.currency ?? 'USD', i18n.language)}</bdi>
      ) : (
        <span className="font-normal text-subtle-foreground">—</span>
      )}
      {isPlaceholder && (
        <Tooltip
          text={t(
            'i18n.thisWonDealHasAPlaceholder',
            'This Won deal has a placeholder amount of $1 — open it to record the actual closed value.',
          )}
        >
          <span className="inline-flex h-4.5 items-center rounded-xs border border-amber px-1 text-2xs font-medium text-amber-text">
            {t('deals.verifyBadge', 'Verify')}
          </span>
        </Tooltip>
      )}
    </span>
  )
}
