/*
 * Draws the workspace's default share and payout trigger as two fields that save themselves,
 * without a common save button. Values and mutations come from useCommissionSettings, and each
 * field sends only its own setting. The button for unpaid commissions passes on the stored
 * trigger, not the percent.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { payoutTriggers, type PayoutTrigger } from './commissions'
import { useCommissionSettings } from './useCommissionSettings'

/** Which part of an invoice usually goes to whoever sold it, and when it is paid out. */
export function CommissionSettings({ canEdit }: { canEdit: boolean }) {
  const { t } = useTranslation('hr')
  const { settings, save, applyToExisting } = useCommissionSettings()
  // Undefined means untouched and shows the stored percent, while null means the field was emptied
  // and must stay empty. Committing null saves nothing, but 0 is a valid share and is saved.
  const [percent, setPercent] = useState<number | null>()
  if (!settings) return null
  // There is no local copy of the trigger, so the select shows a new choice once the settings have
  // been fetched again after saving.
  const trigger = settings.payout_trigger as PayoutTrigger
  return (
    <FormSection
      title={t('commissions.heading', 'Commissions')}
      text={t('commissions.settingsText', 'New commissions begin with this')}
    >
      <NumberField
        label={t('commissions.usual', 'Usual share')}
        unit="%"
        min={0}
        max={100}
        disabled={!canEdit}
        value={percent === undefined ? settings.default_percent : percent}
        onChange={setPercent}
        onCommit={(default_percent) => default_percent !== null && save.mutate({ default_percent })}
      />
      <Select
        label={t('commissions.payable', 'Payable')}
        disabled={!canEdit}
        options={Object.entries(payoutTriggers).map(([value, { key, english }]) => ({
          value: value as PayoutTrigger,
          label: t(key, english),
        }))}
        value={trigger}
        onChange={(payout_trigger) => save.mutate({ payout_trigger })}
      />
      {canEdit && (
        <div className="sm:col-span-2">
          <Button loading={applyToExisting.isPending} onClick={() => applyToExisting.mutate(trigger)}>
            {t('commissions.applyToUnpaid', 'Use for unpaid commissions, too')}
          </Button>
        </div>
      )}
    </FormSection>
  )
}
