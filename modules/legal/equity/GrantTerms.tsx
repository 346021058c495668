import { useTranslation } from '~/packages/core/languages/useTranslation'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { accelerations, badLeaverTerms, goodLeaverTerms, type GrantConditions } from './equity'
import { useNameOptions } from './useNameOptions'

type Props = { conditions: GrantConditions; onChange: (conditions: GrantConditions) => void }

/** What becomes of the shares when their holder leaves, or the company is sold. */
export function GrantTerms({ conditions, onChange }: Props) {
  const { t } = useTranslation('equity')
  const { optionsOf } = useNameOptions()
  return (
    <>
      <Select
        label={t('terms.good', 'Leaves on good terms')}
        options={optionsOf(goodLeaverTerms)}
        value={conditions.leaver_good}
        onChange={(leaver_good) => onChange({ ...conditions, leaver_good })}
      />
      <Select
        label={t('terms.bad', 'Leaves on bad terms')}
        options={optionsOf(badLeaverTerms)}
        value={conditions.leaver_bad}
        onChange={(leaver_bad) => onChange({ ...conditions, leaver_bad })}
      />
      <NumberField
        label={t('terms.months', 'Time to exercise after leaving, in months')}
        min={0}
        max={120}
        decimals={0}
        value={conditions.post_termination_exercise_months ?? null}
        onChange={(months) => onChange({ ...conditions, post_termination_exercise_months: months ?? undefined })}
      />
      <Select
        label={t('terms.sold', 'If the company is sold')}
        options={optionsOf(accelerations)}
        value={conditions.acceleration_trigger}
        onChange={(acceleration_trigger) => onChange({ ...conditions, acceleration_trigger })}
      />
    </>
  )
}
