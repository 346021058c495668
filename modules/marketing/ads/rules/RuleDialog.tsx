/*
 * Edits an automation rule in one form: where it applies, what triggers it, what it then does, and
 * a preview of the effect. The dialog owns the form state and passes the same form object to its
 * sections, so a change in one is seen by the others. The caps from the workspace's safety
 * settings feed both the validation and the help text. Saving runs the check first and closes the
 * dialog only after success.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { adPlatforms } from '~/packages/core/marketing/adPlatforms'
import { metricOf, usualBudgetStep, usualRuleCaps, type RuleAction } from '~/packages/core/marketing/adRules'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { adPlatformNames } from '~/modules/marketing/ads/ads'
import { adAccountsQuery, adSafetyQuery } from '~/modules/marketing/ads/adsData'
import { everywhere, numberOf, validateRuleForm, type RuleForm } from './rules'
import { TriggerFields } from './TriggerFields'
import { useSaveRule } from './useRuleChanges'
import { useRuleWords } from './useRuleWords'

/**
 * `start` fills the form for new and existing rules alike, and `isNew` decides the texts and how
 * it is saved. A new rule that starts with a name is passed to the dialog as filled.
 */
type Props = { id: string; start: RuleForm; isNew?: boolean; onClose: () => void }

/** Writes a rule. What may come of it stands below. */
export function RuleDialog({ id, start, isNew = false, onClose }: Props) {
  const { t } = useTranslation('ads')
  const { data: safety } = useQuery(adSafetyQuery(useWorkspaceId()))
  // The usual caps apply while the settings are loading and when they hold no value. `??` keeps a
  // stored cap of 0, which `||` would replace.
  const increaseCap = safety?.[0]?.rule_increase_cap ?? usualRuleCaps.increase
  const decreaseCap = safety?.[0]?.rule_decrease_cap ?? usualRuleCaps.decrease
  // The check uses the same two caps that ActionFields shows as "Up to", so what people read and
  // what is accepted agree.
  const form = useForm<RuleForm>(start, (values) => validateRuleForm(values, increaseCap, decreaseCap))
  const { values, field, check } = form
  const save = useSaveRule()
  return (
    <Dialog
      size="lg"
      title={isNew ? t('rules.new', 'New Rule') : t('rules.edit', 'Edit rule')}
      onClose={onClose}
      isFilled={isNew && start.name !== ''}
      action={{
        label: isNew ? t('rules.create', 'Create rule') : t('save', 'Save changes'),
        // A new rule has no `before`, while an edited one passes the form's `first` along with the
        // current values. Closing hangs on success, so a failed save leaves the dialog open with
        // what was typed.
        onClick: () =>
          check() && save.mutate({ id, form: values, before: isNew ? undefined : form.first }, { onSuccess: onClose }),
        loading: save.isPending,
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField {...field('name')} label={t('labels.name', 'Name')} required />
        <TextField {...field('description')} label={t('rules.description', 'Description')} />
        <Where form={form} />
      </div>
      <TriggerFields form={form} />
      <ActionFields form={form} increaseCap={increaseCap} decreaseCap={decreaseCap} />
      <Impact values={values} hasAlerts={safety?.[0]?.has_alerts ?? false} />
    </Dialog>
  )
}

/**
 * Derived from the hook itself, so the sections follow its type without a second definition.
 */
type FormProps = { form: ReturnType<typeof useForm<RuleForm>> }

/**
 * Choosing a platform also sets the account back to all, because the chosen account might belong
 * to another network and would then be missing from the options.
 */
function Where({ form: { values, field, change } }: FormProps) {
  const { t } = useTranslation('ads')
  const { data: accounts = [] } = useQuery(adAccountsQuery(useWorkspaceId()))
  // Keeps all accounts while no single platform is chosen, otherwise only those of that platform.
  // The list is empty until the accounts have loaded, which leaves "All accounts" as the only
  // option.
  const own = accounts.filter(({ platform }) => values.platform === everywhere || platform === values.platform)
  return (
    <>
      <Select
        label={t('i18n.platform', 'Platform')}
        value={values.platform}
        onChange={(platform) => change({ platform, account_id: everywhere })}
        options={[
          { value: everywhere, label: t('i18n.allPlatforms', 'All Platforms') },
          ...adPlatforms.map((value) => ({ value, label: adPlatformNames[value] })),
        ]}
      />
      <Select
        {...field('account_id')}
        label={t('i18n.account', 'Account')}
        options={[
          { value: everywhere, label: t('rules.allAccounts', 'All accounts') },
          ...own.map(({ id, account_name, account_id }) => ({ value: id, label: account_name ?? account_id })),
        ]}
      />
    </>
  )
}

/**
 * Choosing another action empties its value, so a percentage entered for a raise does not carry
 * over to a cut, which has its own cap. "Ask first" is not offered for 'notify', the action
 * described below as leaving campaigns unchanged.
 */
function ActionFields({ form, increaseCap, decreaseCap }: FormProps & { increaseCap: number; decreaseCap: number }) {
  const { t } = useTranslation('ads')
  // The keys of `actions` give the options and their order, and its values the labels, so both
  // come from one place.
  const { actions } = useRuleWords()
  const { values, field, change } = form
  // Can be empty as long as nothing is chosen. The select then gets undefined and shows its
  // placeholder.
  const { action_type: action } = values
  // Only these two actions take a percentage. The field shows the usual step as its placeholder,
  // and the preview below counts with the same step while the field is empty.
  const isBudget = action === 'increase_budget' || action === 'decrease_budget'
  return (
    <fieldset className="mt-6 grid gap-4 sm:grid-cols-2">
      <legend className="mb-3 text-sm font-semibold">{t('rules.thenTitle', 'Then')}</legend>
      <Select
        {...field('action_type')}
        value={action || undefined}
        onChange={(action_type) => change({ action_type, action_value: '' })}
        label={t('rules.action', 'Action')}
        placeholder={t('rules.noAction', 'Select an action')}
        options={(Object.keys(actions) as RuleAction[]).map((value) => ({ value, label: actions[value] }))}
      />
      {isBudget && (
        <NumberField
          {...numberOf(field('action_value'))}
          label={t('by', 'By')}
          unit="%"
          placeholder={String(usualBudgetStep)}
          help={t('rules.upTo', 'Up to {{cap}}%', { cap: action === 'increase_budget' ? increaseCap : decreaseCap })}
        />
      )}
      {action === 'add_label' && (
        <TextField {...field('action_label_text')} label={t('rules.label', 'Label')} placeholder={values.name} />
      )}
      <NumberField
        {...numberOf(field('cooldown_hours'))}
        label={t('rules.cooldown', 'At most every')}
        unit={t('rules.hours', 'hours')}
        min={1}
        decimals={0}
      />
      <div className="grid content-start gap-3 sm:col-span-2">
        {action !== 'notify' && (
          <Checkbox
            label={t('rules.asks', 'Ask first')}
            help={t('rules.asksText', 'Its changes wait under “Review” until somebody confirms them')}
            value={values.requires_confirmation}
            onChange={(requires_confirmation) => change({ requires_confirmation })}
          />
        )}
        <Checkbox
          label={t('rules.simulation', 'Simulation')}
          help={t('rules.simulationText', 'Changes nothing, and writes down what the rule would have done')}
          value={values.is_simulation}
          onChange={(is_simulation) => change({ is_simulation })}
        />
      </div>
    </fieldset>
  )
}

/** What the rule may cause, once it is known what it looks at and does. */
function Impact({ values, hasAlerts }: { values: RuleForm; hasAlerts: boolean }) {
  const { t } = useTranslation('ads')
  const { action_type: action, action_value, trigger_type, use_advanced_mode: isAdvanced, trigger_conditions } = values
  // The value is text: '15' reads as "~15%", and an empty field falls back to the usual step.
  const percent = action_value || String(usualBudgetStep)
  // In advanced mode the first condition alone decides whether the preview appears. A list without
  // conditions gives an empty string.
  const trigger = isAdvanced ? (trigger_conditions[0]?.trigger_type ?? '') : trigger_type
  // Shows nothing until an action is chosen and metricOf knows the trigger.
  if (!action || !metricOf(trigger)) return null
  // Typed by RuleAction, so a new action does not compile until it has a text here.
  const impacts: Record<RuleAction, string> = {
    pause: t('rules.impact.pause', 'Will stop ad spend for matching campaigns'),
    enable: t('rules.impact.enable', 'Will resume ad spend for matching campaigns'),
    increase_budget: t('rules.impact.increase', 'May increase daily spend by ~{{percent}}%', { percent }),
    decrease_budget: t('rules.impact.decrease', 'May reduce daily spend by ~{{percent}}%', { percent }),
    notify: t('rules.impact.notify', 'Will send alerts without changing campaigns'),
    add_label: t('rules.impact.label', 'Will tag campaigns for tracking'),
  }
  // An `output` element is a live region, so screen readers can announce the new text when the
  // action or percentage changes. The red line belongs to 'notify' alone, as alerts are all that
  // this action produces.
  return (
    <output className="mt-6 block rounded-lg bg-muted px-4 py-3 text-sm">
      {impacts[action]}
      {action === 'notify' && !hasAlerts && (
        <span className="mt-1 block text-red-text">
          {t('rules.noAlerts', 'Nobody gets alerts yet. An ad admin switches them on in Ad Settings.')}
        </span>
      )}
    </output>
  )
}
