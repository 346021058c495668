/*
 * Shows the present budget of a campaign with the daily cap for its currency, and gives editors a
 * form for a new amount. The typed amount lives in local state, and the raise in percent is worked
 * out from it on each render. Submitting goes through the checks in a fixed order: a valid amount,
 * a real change, the person's limit, a question about the raise, and then the mutation. The state
 * begins with the stored budget and does not follow it later, so the parent has to remount this
 * component when the budget changes.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { MoneyField } from '~/shared/ui/MoneyField'
import { adPlatformOf, changeInPercent, formatAdMoney } from '~/modules/marketing/ads/ads'
import { adSafetyQuery, type AdCampaign } from '~/modules/marketing/ads/adsData'
import { capOf } from '~/modules/marketing/ads/settings/caps'
import { useChangeAdBudget } from '~/modules/marketing/ads/useAdChanges'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { useAskAboutRaises } from '~/modules/marketing/ads/useAskAboutRaises'

/** What a campaign may cost, and how to change that at its network. */
export function AdBudget({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const { isAdEditor, budgetChangeLimit } = useAdPermissions()
  const { budget_amount, budget_type, currency, workspace_id, external_campaign_id } = campaign
  const { data: safety } = useQuery(adSafetyQuery(workspace_id))
  // Undefined while the caps are loading or when there is none for this currency; the sentence
  // about it is then left out.
  const cap = capOf(safety?.[0]?.daily_caps, currency)
  const [amount, setAmount] = useState<number | null>(budget_amount)
  const askAboutRaises = useAskAboutRaises()
  const change = useChangeAdBudget({ id: campaign.id, platform: adPlatformOf(campaign.platform) })
  // An emptied field counts as 0. Where no percentage can be given the raise is 0, so it is not
  // held against the limit.
  const raise = changeInPercent(budget_amount, amount ?? 0) ?? 0
  // With a limit of 20, a raise of 25 is beyond it and one of exactly 20 is not. A draft has no id
  // at a network, so the limit does not apply to it.
  const isBeyond = external_campaign_id !== null && raise > budgetChangeLimit
  const span = budget_type === 'daily' ? t('dailyBudget', 'Daily budget') : t('wholeBudget', 'Budget in total')
  const isAmount = amount !== null && amount > 0
  // Keeps the message about a missing amount back until the first attempt to submit.
  const [isTried, setTried] = useState(false)
  const submit = async () => {
    // Set before the check, or the message would not appear on the attempt that fails.
    setTried(true)
    if (!isAmount) return
    // A second submit while the first change is still under way ends here, so the change is sent
    // once.
    if (amount === budget_amount || change.isPending) return
    // What is beyond the person's own limit is refused, with the names of those who can do more.
    if (isBeyond || (await askAboutRaises([{ campaign, amount }]))) change.mutate(amount)
  }
  return (
    <>
      <p className="heading tnum text-2xl">{formatAdMoney(budget_amount, { currency })}</p>
      <p className="mt-1 text-sm text-muted-foreground">
        {span}
        {cap !== undefined &&
          ` · ${t('capIs', 'All ads together may cost {{amount}} a day', { amount: formatAdMoney(cap, { currency }) })}`}
      </p>
      {isAdEditor && (
        <form
          className="mt-6 flex max-w-96 items-start gap-2"
          noValidate
          onSubmit={(event) => {
            // Without this the browser would send the form itself and reload the page.
            event.preventDefault()
            void submit()
          }}
        >
          <div className="min-w-0 flex-1">
            <MoneyField
              label={t('newBudget', 'New budget')}
              currency={currency}
              min={0}
              value={amount}
              onChange={setAmount}
              problem={
                isTried && !isAmount
                  ? t('i18n.pleaseEnterAValidBudgetAmount', 'Please enter a valid budget amount')
                  : undefined
              }
            />
          </div>
          {/* It stays below the pointer when the field tells what is wrong. */}
          <span className="mt-6.5">
            <Button type="submit" variant="primary" loading={change.isPending} disabled={amount === budget_amount}>
              {t('changeBudget', 'Change budget')}
            </Button>
          </span>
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
