/*
 * Asks for one percentage and a direction, and requests a budget change for each of the given
 * campaigns. The form is checked first, then a single call creates the changes, which wait for
 * confirmation elsewhere. After success the ad data is refreshed, a toast offers the way to the
 * review, and the caller is told before the dialog closes.
 */
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { useAdRefresh } from '~/modules/marketing/ads/useAdChanges'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'

/**
 * `onReview` runs from the toast, which can be clicked after this dialog has closed, so it must
 * not depend on the dialog still being there.
 */
type Props = { campaigns: { id: string }[]; onCreated: () => void; onReview: () => void; onClose: () => void }

/** Raises or lowers several budgets. The changes wait until somebody has looked at them. */
export function BudgetsDialog({ campaigns, onCreated, onReview, onClose }: Props) {
  const { t } = useTranslation('ads')
  const { budgetChangeLimit } = useAdPermissions()
  const refresh = useAdRefresh()
  // Starts with a raise of 10%. An empty field and 0 both count as missing, and a filled one gives
  // false, meaning no error.
  const { values, field, check } = useForm(
    { direction: 'raise' as 'raise' | 'lower', percent: 10 as number | null },
    ({ percent }) => ({ percent: !percent && t('percentNeeded', 'By how much?') }),
  )
  // Sets the sign that is sent and the upper bound of the field, 100 for a raise and 90 for a cut.
  // The help about the confirmation limit appears for raises only and does not block the order:
  // with a limit of 20, a raise of 30 can still be proposed.
  const isRaise = values.direction === 'raise'
  const propose = useMutation({
    mutationFn: () => {
      // The direction travels as the sign: 10 with 'lower' is sent as -10. The fallback to 0 only
      // satisfies the type, since the check before the mutation stops null.
      const percent = (values.percent ?? 0) * (isRaise ? 1 : -1)
      const order = { action: 'change_budget', campaign_ids: campaigns.map(({ id }) => id), percent }
      return callFunction('ad-campaign-actions', order, 'created')
    },
    onSuccess: async (count) => {
      // Awaited, so the refresh is over before the dialog closes. The button keeps loading
      // meanwhile, because the mutation stays pending until this handler ends.
      await refresh()
      showToast({
        title: t(
          'campaignActions.budgetCreated',
          '{{count}} budget change(s) created. Review and confirm to execute.',
          { count },
        ),
        action: { label: t('dealComposer.step.review', 'Review'), onClick: onReview },
      })
      onCreated()
      onClose()
    },
    meta: { failureTitle: t('budgetsFailed', 'The budgets could not be changed') },
  })
  return (
    <Dialog
      size="sm"
      title={t('changeBudgets', 'Change budgets')}
      text={t('changeBudgetsText', {
        defaultValue_one: 'For 1 campaign. The change waits until somebody confirms it.',
        defaultValue_other: 'For {{count}} campaigns. The changes wait until somebody confirms them.',
        count: campaigns.length,
      })}
      onClose={onClose}
      action={{
        label: t('changeBudgets', 'Change budgets'),
        // A failed check ends here, so nothing is sent while the percentage is missing.
        onClick: () => check() && propose.mutate(),
        loading: propose.isPending,
      }}
    >
      <div className="grid gap-4">
        <SegmentedRadioGroup
          isWide
          label={t('direction', 'Direction')}
          hideLabel
          {...field('direction')}
          options={[
            { value: 'raise', label: t('raise', 'Raise') },
            { value: 'lower', label: t('lower', 'Lower') },
          ]}
        />
        <NumberField
          {...field('percent')}
          label={t('by', 'By')}
          unit="%"
          min={1}
          max={isRaise ? 100 : 90}
          decimals={0}
          help={
            isRaise && (values.percent ?? 0) > budgetChangeLimit
              ? t('beyondLimit', 'You can confirm up to {{limit}}%. An ad admin can confirm more.', {
                  limit: budgetChangeLimit,
                })
              : undefined
          }
        />
      </div>
    </Dialog>
  )
}
