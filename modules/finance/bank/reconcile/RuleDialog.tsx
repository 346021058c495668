/*
 * Lets the user write a new rule or change an existing one: its name, its conditions, the account
 * it files under and its order. The form holds a working copy whose conditions carry an extra id
 * for the screen, which is taken off again before saving. Saving runs after the form's check, then
 * marks the cached rules as stale and closes the dialog. Each condition is drawn by a controlled
 * row that reports changes upwards, so the form remains the single place where they are kept.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AccountPicker } from '~/modules/finance/services/AccountPicker'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { updateRule, type StoredRule } from './reconcileData'
import { conditionsOf, type RuleCondition, type RuleOperator } from './rules'
import { useRuleWords } from './ruleWords'
import { useReconciliation } from './useReconciliation'

/**
 * The id exists for the dialog alone. It is the React key and tells which condition to change or
 * remove, since two conditions may otherwise be identical and positions shift on removal.
 */
type FormCondition = RuleCondition & { id: string }
type Props = { rule?: StoredRule; onClose: () => void }

const withId = (condition: RuleCondition): FormCondition => ({ ...condition, id: crypto.randomUUID() })
const newCondition = () => withId({ field: 'description', operator: 'contains', value: '' })

/** Amounts are compared as numbers, all else as texts. */
const operatorsOf = (field: string): RuleOperator[] =>
  field === 'amount' ? ['less_than', 'greater_than', 'equals'] : ['contains', 'equals']

export function RuleDialog({ rule, onClose }: Props) {
  const { t } = useTranslation('bank')
  const queryClient = useQueryClient()
  const { createRule } = useReconciliation()
  // Made once per opened dialog, not per save, so a second try after a failure passes the same id
  // to createRule.
  const [id] = useState(() => rule?.id ?? crypto.randomUUID())
  // A number always counts as filled, even 0, while a text of nothing but spaces does not. The
  // form's check uses this for all conditions together, and the rows use it to show the message
  // just at those that are blank.
  const isFilled = ({ value }: RuleCondition) => typeof value === 'number' || value.trim() !== ''
  // The first function gives the starting values, the second a message per field, or false where
  // nothing is wrong. A new rule starts with order 100 and one blank condition, so it cannot be
  // saved until that is filled in.
  const { values, field, check } = useForm(
    () => ({
      name: rule?.name ?? '',
      target: rule?.target_account_id ?? null,
      priority: (rule?.priority ?? 100) as number | null,
      conditions: rule ? conditionsOf(rule).map(withId) : [newCondition()],
    }),
    (typed) => ({
      name: !typed.name.trim() && t('rule.noName', 'Give the rule a name'),
      target: !typed.target && t('entry.noAccount', 'Choose an account'),
      conditions: !typed.conditions.every(isFilled) && t('rule.noValue', 'Say what to look for'),
    }),
  )
  const { value: conditions, onChange: setConditions, problem: missing } = field('conditions')

  const save = useMutation({
    mutationFn: async () => {
      // The conditions are rebuilt from their three real fields, which leaves out the screen id.
      // An order that was cleared, or is 0, is saved as 100.
      const fields = {
        name: values.name.trim(),
        target_account_id: values.target,
        priority: values.priority || 100,
        conditions: conditions.map(({ field, operator, value }) => ({ field, operator, value })),
      }
      // An existing rule is changed under its own id; without one, the id made when the dialog
      // opened is used.
      if (rule) await updateRule(rule.id, fields)
      else await createRule(id, fields)
    },
    meta: { failureTitle: t('rules.notSaved', 'The rule could not be saved') },
    // The refetch is awaited before closing, so the button keeps loading and the list behind
    // already shows the saved rule when the dialog goes away. A failure skips this, leaving the
    // dialog open with what was typed.
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['reconciliation-rules'] })
      onClose()
    },
  })
  // Replaces the condition with the same id and keeps the others and their order.
  const change = (next: FormCondition) => setConditions(conditions.map((one) => (one.id === next.id ? next : one)))
  return (
    <Dialog
      title={rule ? t('rules.edit', 'Edit Rule') : t('rules.new', 'New Rule')}
      text={t('rules.text', 'Lines that meet all conditions are filed under the name of the rule')}
      action={{
        label: rule ? t('common:saveChanges', 'Save changes') : t('rules.create', 'Create rule'),
        loading: save.isPending,
        // The check comes first, and nothing is sent unless it passes.
        onClick: () => check() && save.mutate(),
      }}
      onClose={onClose}
    >
      <div className="grid gap-5">
        <TextField
          {...field('name')}
          required
          label={t('rule.name', 'Name')}
          placeholder={t('rule.nameExample', 'Card fees')}
        />
        <fieldset className="grid gap-2">
          <legend className="mb-1.5 text-sm font-medium">{t('rule.conditions', 'Conditions')}</legend>
          {conditions.map((condition) => (
            <ConditionFields
              key={condition.id}
              condition={condition}
              problem={isFilled(condition) ? undefined : missing}
              onChange={change}
              onRemove={() => setConditions(conditions.filter((one) => one.id !== condition.id))}
            />
          ))}
          <div>
            <Button
              size="sm"
              variant="ghost"
              icon={Plus}
              onClick={() => setConditions([...conditions, newCondition()])}
            >
              {t('rule.addCondition', 'Add condition')}
            </Button>
          </div>
        </fieldset>
        <div className="grid gap-4 sm:grid-cols-[minmax(0,1fr)_8rem]">
          <AccountPicker {...field('target')} required label={t('rule.target', 'Belongs to the account')} />
          <NumberField
            {...field('priority')}
            label={t('rule.priority', 'Order')}
            help={t('rule.priorityHelp', 'Low goes first')}
            min={1}
            decimals={0}
          />
        </div>
      </div>
    </Dialog>
  )
}

type ConditionProps = {
  condition: FormCondition
  problem: string | undefined
  onChange: (condition: FormCondition) => void
  onRemove: () => void
}

/**
 * Keeps no state: every change passes a whole condition to onChange, with its id intact, as the
 * parent finds it by that id.
 */
function ConditionFields({ condition, problem, onChange, onRemove }: ConditionProps) {
  const { t } = useTranslation('bank')
  const { fields, operators } = useRuleWords()
  const { field, operator, value } = condition
  const common = {
    hideLabel: true,
    label: t('rule.value', 'Value'),
    problem,
  }
  // Amount and text fields differ in operators and in the type of the value. Going from
  // description to amount therefore resets the operator to less_than and empties the value, and
  // going back gives contains. Between two text fields both are kept.
  const chooseField = (next: string) => {
    const isSameKind = (next === 'amount') === (field === 'amount')
    onChange({
      ...condition,
      field: next,
      ...(!isSameKind && { operator: operatorsOf(next)[0] ?? 'equals', value: '' }),
    })
  }
  // An empty amount is held as an empty text, since a condition has no null. The number field is
  // given null for it and turns null back into the empty text when cleared, which then counts as
  // not filled.
  return (
    <div className="grid grid-cols-[minmax(0,1fr)_7.5rem_minmax(0,1fr)_auto] items-start gap-2 max-sm:grid-cols-[minmax(0,1fr)_auto]">
      <Select
        hideLabel
        label={t('rule.field', 'What to look at')}
        options={Object.entries(fields).map(([id, label]) => ({ value: id, label }))}
        value={field}
        onChange={chooseField}
      />
      <Select
        hideLabel
        label={t('rule.how', 'How')}
        options={operatorsOf(field).map((one) => ({ value: one, label: operators[one] }))}
        value={operator}
        onChange={(next) => onChange({ ...condition, operator: next })}
      />
      {field === 'amount' ? (
        <NumberField
          {...common}
          decimals={2}
          value={typeof value === 'number' ? value : null}
          onChange={(next) => onChange({ ...condition, value: next ?? '' })}
        />
      ) : (
        <TextField
          {...common}
          autoComplete="off"
          value={String(value)}
          onChange={(next) => onChange({ ...condition, value: next })}
        />
      )}
      <IconButton icon={X} label={t('rule.removeCondition', 'Remove condition')} onClick={onRemove} />
    </div>
  )
}
