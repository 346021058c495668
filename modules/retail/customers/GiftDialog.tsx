import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { currencySymbol, earningRuleTriggers, isAutomatic } from './earningRules'
import { earningRulesQuery, giftLoyaltyPoints, type LoyaltyCustomer } from './loyaltyData'

type Props = { venue: Venue; customer: LoyaltyCustomer; onClose: () => void }

/** Gives points with a message. What the rules reward and no sale can know is offered. */
export function GiftDialog({ venue, customer, onClose }: Props) {
  const { t, i18n } = useTranslation('retail')
  const refresh = useTableRefresh()
  const [id] = useState(() => crypto.randomUUID())
  const { data: rules = [] } = useQuery(earningRulesQuery(venue.workspace_id, venue.id))
  const triggers = earningRuleTriggers(currencySymbol(venue.currency, i18n.language), t)
  const form = useForm({ points: null as number | null, message: '' }, ({ points }) => ({
    points: !points && t('gift.pointless', 'Enter how many points'),
  }))
  const { points, message } = form.values
  const give = useMutation({
    mutationFn: () => giftLoyaltyPoints(id, customer.id, points ?? 0, message),
    onSuccess: async (balance) => {
      await refresh('epos_customers', 'epos_loyalty_transactions')
      showToast({
        title: t('gift.done', '{{name}} got {{count}} points', { name: customer.name ?? '', count: points ?? 0 }),
        text: t('gift.balance', 'The new balance is {{count}}', { count: balance }),
      })
      onClose()
    },
    meta: { tellsFailure: true },
  })
  const field = form.field('points')
  return (
    <Dialog
      title={t('gift.title', 'Give points')}
      size="sm"
      onClose={onClose}
      action={{
        label: t('gift.title', 'Give points'),
        onClick: () => form.check() && give.mutate(),
        loading: give.isPending,
      }}
    >
      <div className="grid gap-4">
        <NumberField
          label={t('pointsToUse', 'Points')}
          required
          min={1}
          max={100_000}
          decimals={0}
          {...field}
          problem={field.problem ?? (give.error ? reasonOf(give.error) : undefined)}
        />
        <div className="flex flex-wrap gap-2 empty:hidden">
          {rules
            .filter(({ is_active, trigger }) => is_active && !isAutomatic(trigger))
            .map((rule) => {
              const label = rule.name || (triggers.find(({ value }) => value === rule.trigger)?.label ?? '')
              return (
                <Button key={rule.id} size="sm" onClick={() => form.change({ points: rule.points, message: label })}>
                  {t('gift.rule', '{{name}}, {{count}}', { name: label, count: rule.points })}
                </Button>
              )
            })}
        </div>
        <Textarea label={t('gift.message', 'Message')} rows={2} {...form.field('message')} />
      </div>
    </Dialog>
  )
}
