import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import {
  usualBudgetStep,
  type AdAutomationRule,
  type RuleAction,
  type RuleCondition,
} from '~/packages/core/marketing/adRules'
import { translations } from '~/packages/core/translations'
import { changesOf } from '~/shared/records/changesOf'

/** Stands for every network, and for every account. */
export const everywhere = '__all__'

/** A rule as it is filled in. Numbers are kept as they are typed. */
export type RuleForm = {
  name: string
  description: string
  platform: AdPlatform | typeof everywhere
  account_id: string
  scope: string
  trigger_type: string
  trigger_threshold: string
  trigger_lookback_days: string
  action_type: RuleAction | ''
  action_value: string
  action_label_text: string
  cooldown_hours: string
  requires_confirmation: boolean
  is_simulation: boolean
  use_advanced_mode: boolean
  trigger_conditions: RuleCondition[]
  condition_logic: 'all' | 'any'
  min_spend_threshold: string
}

export const emptyRuleForm: RuleForm = {
  name: '',
  description: '',
  platform: everywhere,
  account_id: everywhere,
  scope: 'campaign',
  trigger_type: '',
  trigger_threshold: '',
  trigger_lookback_days: '7',
  action_type: '',
  action_value: '',
  action_label_text: '',
  cooldown_hours: '24',
  requires_confirmation: false,
  is_simulation: false,
  use_advanced_mode: false,
  trigger_conditions: [],
  condition_logic: 'all',
  min_spend_threshold: '',
}

/** A number that the form keeps as text. */
export const numberOf = (field: { value: string; onChange: (text: string) => void; problem?: string }) => ({
  value: field.value === '' ? null : Number(field.value),
  onChange: (value: number | null) => field.onChange(value === null ? '' : String(value)),
  problem: field.problem,
})

type Limits = { min: number; max?: number; hint?: string }

/** What a threshold can be. */
export function getThresholdLimits(trigger: string): Limits {
  if (trigger.includes('ctr')) {
    return { min: 0, max: 100, hint: translations.t('ads:rules.ctrHint', 'CTR must be between 0-100%') }
  }
  if (trigger.includes('roas')) {
    const hint = translations.t('ads:rules.roasHint', 'ROAS multiplier (e.g., 2.5 = 250% return)')
    return { min: 0, max: 100, hint }
  }
  if (/cpa|spend/.test(trigger)) {
    return { min: 0, hint: translations.t('ads:rules.amountHint', 'Must be a positive value') }
  }
  if (/conversions|clicks|impressions/.test(trigger)) {
    return { min: 0, hint: translations.t('ads:rules.countHint', 'Must be a positive whole number') }
  }
  return { min: 0 }
}

/** What is wrong with a threshold, if anything. */
export function thresholdProblem(trigger: string, threshold: number): string | undefined {
  const { min, max = Infinity } = getThresholdLimits(trigger)
  if (Number.isNaN(threshold) || threshold < min) {
    return translations.t('ads:rules.atLeast', 'Must be at least {{minimum}}', { minimum: min })
  }
  return threshold > max
    ? translations.t('ads:rules.atMost', 'Must be at most {{maximum}}', { maximum: max })
    : undefined
}

/** What is wrong with a budget step, if anything. A rule that names none takes the usual one, which has to fit, too. */
function stepProblem({ action_type: action, action_value: value }: RuleForm, increaseCap: number, decreaseCap: number) {
  if (action !== 'increase_budget' && action !== 'decrease_budget') return undefined
  const step = value === '' ? usualBudgetStep : Number.parseFloat(value)
  if (!(step > 0)) return translations.t('ads:rules.positiveStep', 'Must be a positive percentage')
  const cap = action === 'increase_budget' ? increaseCap : decreaseCap
  return step > cap ? translations.t('ads:rules.limited', 'Limited to {{cap}}% by safety settings', { cap }) : undefined
}

export type RuleProblems = Partial<Record<keyof RuleForm, string>>

/** What is wrong with a rule, by field; with `only`, of these fields alone. */
export function validateRuleForm(
  form: RuleForm,
  increaseCap: number,
  decreaseCap: number,
  only?: ReadonlySet<string>,
): RuleProblems {
  const { t } = translations
  const { use_advanced_mode: isAdvanced, trigger_type: trigger, trigger_threshold: threshold } = form
  const isMissing = !isAdvanced && trigger !== '' && threshold === ''
  const wrongCondition = form.trigger_conditions
    .map((one) => thresholdProblem(one.trigger_type, one.threshold))
    .find(Boolean)
  const problems = {
    name: form.name.trim() ? undefined : t('ads:rules.nameless', 'Rule name is required'),
    trigger_type: isAdvanced || trigger ? undefined : t('ads:rules.noTrigger', 'Select a trigger condition'),
    trigger_threshold: isMissing
      ? t('ads:rules.noThreshold', 'Threshold value is required')
      : threshold === ''
        ? undefined
        : thresholdProblem(trigger, Number.parseFloat(threshold)),
    action_type: form.action_type ? undefined : t('ads:rules.noAction', 'Select an action'),
    action_value: stepProblem(form, increaseCap, decreaseCap),
    trigger_conditions: !isAdvanced
      ? undefined
      : form.trigger_conditions.length === 0
        ? t('ads:rules.noConditions', 'Add at least one condition')
        : wrongCondition,
  }
  return Object.fromEntries(
    Object.entries(problems).filter(([field, problem]) => problem && (!only || only.has(field))),
  )
}

const decimal = (text: string) => (Number.isNaN(Number.parseFloat(text)) ? null : Number.parseFloat(text))
const whole = (text: string, usual: number) => Number.parseInt(text, 10) || usual

/** The rule as it is stored. */
export function toRuleRow(form: RuleForm): AdAutomationRule {
  const { platform, account_id, action_type, action_label_text: label, trigger_conditions: conditions } = form
  return {
    name: form.name.trim(),
    description: form.description || null,
    platform: platform === everywhere ? null : platform,
    account_id: account_id === everywhere ? null : account_id || null,
    scope: form.scope,
    trigger_type: form.trigger_type || 'spend_above',
    trigger_threshold: decimal(form.trigger_threshold),
    trigger_lookback_days: whole(form.trigger_lookback_days, 7),
    trigger_conditions: form.use_advanced_mode && conditions.length > 0 ? conditions : null,
    condition_logic: form.condition_logic,
    min_spend_threshold: decimal(form.min_spend_threshold),
    action_type: action_type || 'notify',
    action_value: decimal(form.action_value),
    action_config: action_type === 'add_label' && label ? { label_text: label } : {},
    cooldown_hours: whole(form.cooldown_hours, 24),
    requires_confirmation: form.requires_confirmation,
    is_simulation: form.is_simulation,
  }
}

/** Half from one person and half from another, these would say what nobody wanted. */
const together: (keyof AdAutomationRule)[][] = [
  ['platform', 'account_id', 'scope'],
  [
    'trigger_type',
    'trigger_threshold',
    'trigger_lookback_days',
    'trigger_conditions',
    'condition_logic',
    'min_spend_threshold',
  ],
  ['action_type', 'action_value', 'action_config'],
]

/** What somebody has changed of a rule. */
export function ruleChanges(form: RuleForm, before: RuleForm): Partial<AdAutomationRule> {
  const row = toRuleRow(form)
  const changes = changesOf(row, toRuleRow(before))
  const whole = together.filter((part) => part.some((name) => name in changes)).flat()
  return { ...changes, ...Object.fromEntries(whole.map((name) => [name, row[name]])) }
}

const textOf = (value: number | null) => (value === null ? '' : String(value))

/** A stored rule, to be changed. */
export function toRuleForm(rule: AdAutomationRule): RuleForm {
  const { trigger_conditions: conditions, action_config, platform, account_id, description, ...same } = rule
  return {
    ...same,
    description: description ?? '',
    platform: platform ?? everywhere,
    account_id: account_id ?? everywhere,
    trigger_type: conditions ? '' : rule.trigger_type,
    trigger_threshold: conditions ? '' : textOf(rule.trigger_threshold),
    trigger_lookback_days: String(rule.trigger_lookback_days),
    trigger_conditions: conditions ?? [],
    use_advanced_mode: conditions !== null,
    action_value: textOf(rule.action_value),
    action_label_text: action_config.label_text ?? '',
    cooldown_hours: String(rule.cooldown_hours),
    min_spend_threshold: textOf(rule.min_spend_threshold),
  }
}
