import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { MoneyField } from '~/shared/ui/MoneyField'
import { adPlatformOf, changeInPercent, formatAdMoney } from '~/modules/growth/ads/ads'
import { adSafetyQuery, type AdCampaign } from '~/modules/growth/ads/adsData'
import { capOf } from '~/modules/growth/ads/settings/caps'
import { useChangeAdBudget } from '~/modules/growth/ads/useAdChanges'
import { useAdPermissions } from '~/modules/growth/ads/useAdPermissions'

/** What a campaign may cost, and how to change that at its network. */
export function AdBudget({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const { isAdEditor, budgetChangeLimit } = useAdPermissions()
  const { budget_amount, budget_type, currency, workspace_id, external_campaign_id } = campaign
  const { data: safety } = useQuery(adSafetyQuery(workspace_id))
  const cap = capOf(safety?.[0]?.daily_caps, currency)
  const [amount, setAmount] = useState<number | null>(budget_amount)
  const change = useChangeAdBudget({ id: campaign.id, platform: adPlatformOf(campaign.platform) })
  const raise = changeInPercent(budget_amount, amount ?? 0) ?? 0
  const isBeyond = external_campaign_id !== null && raise > budgetChangeLimit
  return (
    <>
      <p className="heading tnum text-2xl">{formatAdMoney(budget_amount, { currency })}</p>
      <p className="mt-1 text-sm text-muted-foreground">
        {budget_type === 'daily' ? t('aDay', 'a day') : t('forAll', 'for the whole time')}
        {cap !== undefined &&
          ` · ${t('capIs', 'All ads together may cost {{amount}} a day', { amount: formatAdMoney(cap, { currency }) })}`}
      </p>
      {isAdEditor && (
        <form
          className="mt-6 flex max-w-96 items-end gap-2"
          onSubmit={(event) => {
            event.preventDefault()
            if (amount && amount !== budget_amount && !change.isPending) change.mutate(amount)
          }}
        >
          <div className="min-w-0 flex-1">
            <MoneyField
              label={t('newBudget', 'New budget')}
              currency={currency}
              min={0}
              value={amount}
              onChange={setAmount}
            />
          </div>
          <Button
            type="submit"
            variant="primary"
            loading={change.isPending}
            disabled={!amount || amount === budget_amount}
          >
            {t('changeBudget', 'Change budget')}
          </Button>
        </form>
      )}
      {isBeyond && (
        <p className="mt-2 text-xs text-muted-foreground">
          {t('beyondLimitHere', 'You can raise a budget by {{limit}}% in one step.', { limit: budgetChangeLimit })}
        </p>
      )}
    </>
  )
}
