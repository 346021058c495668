import { Plus, X } from 'lucide-react'
import { comparisonOf, longestLookback, metricOf, type RuleCondition } from '~/packages/core/marketing/adRules'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { everywhere, getThresholdLimits, numberOf, thresholdProblem, type RuleForm } from './rules'
import { useRuleCurrency, useRuleWords } from './useRuleWords'

type Props = { form: ReturnType<typeof useForm<RuleForm>> }

/** When a rule acts: one figure that crosses a threshold, or several conditions. */
export function TriggerFields({ form: { values, field, change, isTried } }: Props) {
  const { t } = useTranslation('ads')
  const unitOf = useUnits(values)
  const { use_advanced_mode: isAdvanced, trigger_conditions: conditions } = values
  const isForeign = (trigger: string) => /^(spend|cpa)_/.test(trigger) && !unitOf(trigger)
  const hintOf = (trigger: string) =>
    isForeign(trigger) ? t('rules.eachCurrency', 'In the currency of each account') : getThresholdLimits(trigger).hint
  /** What was filled in goes along. */
  const choose = (mode: string) => {
    if (mode === (isAdvanced ? 'several' : 'one')) return
    const [first] = conditions
    change(
      isAdvanced
        ? {
            use_advanced_mode: false,
            trigger_type: first?.trigger_type ?? '',
            trigger_threshold: first && !Number.isNaN(first.threshold) ? String(first.threshold) : '',
            trigger_conditions: [],
          }
        : {
            use_advanced_mode: true,
            trigger_type: '',
            trigger_threshold: '',
            trigger_conditions: [newCondition(values.trigger_type, Number.parseFloat(values.trigger_threshold))],
          },
    )
  }
  return (
    <fieldset className="mt-6 grid gap-4">
      <legend className="mb-3 text-sm font-semibold">{t('rules.whenTitle', 'When')}</legend>
      <SegmentedRadioGroup
        hideLabel
        label={t('rules.mode', 'Conditions')}
        value={isAdvanced ? 'several' : 'one'}
        onChange={choose}
        options={[
          { value: 'one', label: t('rules.one', 'One condition') },
          { value: 'several', label: t('rules.several', 'Several conditions') },
        ]}
      />
      {isAdvanced ? (
        <Conditions
          conditions={conditions}
          logic={values.condition_logic}
          unitOf={unitOf}
          problem={field('trigger_conditions').problem}
          isTried={isTried}
          onChange={change}
        />
      ) : (
        <div className="grid gap-4 sm:grid-cols-2">
          <TriggerChoice {...field('trigger_type')} />
          <NumberField
            {...numberOf(field('trigger_threshold'))}
            label={t('rules.threshold', 'Threshold')}
            unit={unitOf(values.trigger_type)}
            help={hintOf(values.trigger_type)}
          />
        </div>
      )}
      <div className="grid gap-4 sm:grid-cols-2">
        <NumberField
          {...numberOf(field('trigger_lookback_days'))}
          label={t('rules.lookback', 'Looks at the last')}
          unit={t('rules.days', 'days')}
          min={1}
          max={longestLookback}
          decimals={0}
        />
        <NumberField
          {...numberOf(field('min_spend_threshold'))}
          label={t('rules.leastSpend', 'Only if at least this was spent')}
          unit={unitOf('spend_above')}
          min={0}
        />
      </div>
    </fieldset>
  )
}

const newCondition = (trigger_type = '', threshold = Number.NaN): RuleCondition => ({
  id: crypto.randomUUID(),
  trigger_type: trigger_type || 'spend_above',
  threshold,
  comparison: comparisonOf(trigger_type),
})

/** "%", or the currency where all accounts of the rule have the same. */
function useUnits({ platform, account_id }: RuleForm) {
  const currencyOf = useRuleCurrency()
  const currency = currencyOf({
    platform: platform === everywhere ? null : platform,
    account_id: account_id === everywhere ? null : account_id,
  })
  return (trigger: string) => {
    const metric = metricOf(trigger)
    if (metric === 'ctr') return '%'
    return metric === 'spend' || metric === 'cpa' ? currency : undefined
  }
}

type ChoiceProps = { value: string; onChange: (value: string) => void; problem?: string; hideLabel?: boolean }

function TriggerChoice({ value, onChange, problem, hideLabel }: ChoiceProps) {
  const { t } = useTranslation('ads')
  const { triggers } = useRuleWords()
  return (
    <Select
      label={t('rules.trigger', 'Figure')}
      hideLabel={hideLabel}
      value={value || undefined}
      onChange={onChange}
      problem={problem}
      placeholder={t('rules.noTrigger', 'Select a trigger condition')}
      options={triggers}
    />
  )
}

type ConditionsProps = {
  conditions: RuleCondition[]
  logic: RuleForm['condition_logic']
  unitOf: (trigger: string) => string | undefined
  problem?: string
  isTried: boolean
  onChange: (changes: Partial<RuleForm>) => void
}

function Conditions({ conditions, logic, unitOf, problem, isTried, onChange }: ConditionsProps) {
  const { t } = useTranslation('ads')
  const keep = (trigger_conditions: RuleCondition[]) => onChange({ trigger_conditions })
  const replace = (next: RuleCondition) => keep(conditions.map((one) => (one.id === next.id ? next : one)))
  return (
    <>
      {conditions.length > 1 && (
        <SegmentedRadioGroup
          hideLabel
          size="sm"
          label={t('rules.logic', 'How many have to be met')}
          value={logic}
          onChange={(condition_logic) => onChange({ condition_logic })}
          options={[
            { value: 'all', label: t('rules.all', 'All of them') },
            { value: 'any', label: t('rules.any', 'Any of them') },
          ]}
        />
      )}
      {conditions.map((one) => (
        <div key={one.id} className="grid grid-cols-[1fr_auto] items-start gap-2 sm:grid-cols-[1fr_1fr_auto]">
          <TriggerChoice
            hideLabel
            value={one.trigger_type}
            onChange={(trigger_type) => replace({ ...one, trigger_type, comparison: comparisonOf(trigger_type) })}
          />
          <div className="max-sm:col-start-1 max-sm:row-start-2">
            <NumberField
              hideLabel
              label={t('rules.threshold', 'Threshold')}
              unit={unitOf(one.trigger_type)}
              value={Number.isNaN(one.threshold) ? null : one.threshold}
              onChange={(threshold) => replace({ ...one, threshold: threshold ?? Number.NaN })}
              problem={isTried ? thresholdProblem(one.trigger_type, one.threshold) : undefined}
            />
          </div>
          <IconButton
            icon={X}
            label={t('rules.removeCondition', 'Remove condition')}
            onClick={() => keep(conditions.filter((other) => other !== one))}
          />
        </div>
      ))}
      <div>
        <Button size="sm" icon={Plus} onClick={() => keep([...conditions, newCondition()])}>
          {t('rules.addCondition', 'Add condition')}
        </Button>
        {problem && conditions.length === 0 && (
          <p role="alert" className="mt-2 text-xs text-red-text">
            {problem}
          </p>
        )}
      </div>
    </>
  )
}
