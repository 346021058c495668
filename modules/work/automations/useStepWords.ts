import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ContextField } from '~/packages/core/automations/catalogueItems'
import { conditionOperatorsFor, needsValue } from '~/packages/core/automations/conditions'
import { fillIn } from '~/packages/core/automations/placeholders'
import type { AutomationStep, Condition, WorkflowNode } from '~/packages/core/automations/workflowNode'
import { scheduledTrigger } from '~/packages/core/automations/catalogueItems'
import { ordinal } from './ordinal'
import type { WorkflowCatalogue } from './useWorkflowCatalogue'
import { useValueName } from './useValueOptions'
import { weekdayName } from './weekdays'

/** Steps in plain words. */
export function useStepWords(catalogue: Pick<WorkflowCatalogue, 'find'>) {
  const { t, i18n } = useTranslation('automations')
  const valueName = useValueName()
  /** When a trigger with a clock comes round; nothing for others. */
  function scheduleLabel({ type, category, config }: Pick<WorkflowNode, 'type' | 'category' | 'config'>): string {
    if (type !== 'trigger' || category !== scheduledTrigger) return ''
    const { frequency, time = '09:00', days_of_week: days = [], day_of_month: day = 1 } = config.schedule ?? {}
    switch (frequency) {
      case undefined:
        return t('workflowCanvas.configureSchedule', 'Configure schedule →')
      case 'every_15_min':
        return t('workflowCanvas.every15Min', 'Every 15 minutes')
      case 'every_30_min':
        return t('workflowCanvas.every30Min', 'Every 30 minutes')
      case 'hourly':
        return t('workflowCanvas.everyHour', 'Every hour')
      case 'daily':
        return t('workflowCanvas.dailyAt', 'Daily at {{time}}', { time })
      case 'weekly': {
        const named = (days.length > 0 ? days : ['Mon'])
          .map((one) => weekdayName(one, i18n.language, 'short'))
          .join(comma())
        return t('workflowCanvas.weeklyAt', 'Weekly on {{days}} at {{time}}', { days: named, time })
      }
      case 'monthly':
        return t('workflowCanvas.monthlyAt', 'Monthly on the {{day}} at {{time}}', {
          day: ordinal(day, i18n.language),
          time,
        })
      default:
        return ''
    }
  }

  const fieldIn = (fields: ContextField[], key: string | undefined) => fields.find((field) => field.key === key)
  /** "Pack for [Name]" */
  const sayText = (text: string, fields: ContextField[]) =>
    fillIn(text, (key) => `[${fieldIn(fields, key)?.label ?? key}]`)
  /** What belongs to an app that is switched off has no name here. */
  const nameOf = (key: string) => catalogue.find(key)?.display_name ?? t('unavailable', 'Not available')

  function sayCondition({ field: key, operator, value }: Condition, fields: ContextField[]): string {
    const field = fieldIn(fields, key)
    const compared = conditionOperatorsFor(field?.type ?? 'text').find((one) => one.value === operator)
    if (!field || !compared) return t('condition.empty', 'Choose what to look at')
    const parts = [
      field.label,
      t(compared.label.key, compared.label.english),
      needsValue(operator) ? valueName(field, value) : '',
    ]
    return parts.filter(Boolean).join(' ')
  }

  /** What a step does, and with what. */
  function describe(node: WorkflowNode, fields: ContextField[]): { title: string; detail: string } {
    const { type, category, config } = node
    const list = (names: string[]) =>
      new Intl.ListFormat(i18n.language, { type: config.match === 'any' ? 'disjunction' : 'conjunction' }).format(names)
    switch (type) {
      case 'trigger':
        return { title: nameOf(category), detail: scheduleLabel(node) }
      case 'action': {
        const first = catalogue.find(category)?.params_schema.fields?.find(({ type: kind }) => kind !== 'people')
        const value = first && config[first.key]
        const option = first?.options?.find((one) => one.value === value)?.label
        return { title: nameOf(category), detail: option ?? (typeof value === 'string' ? sayText(value, fields) : '') }
      }
      case 'condition': {
        const title = config.branch_mode ? t('step.branch', 'Two ways') : t('step.condition', 'Continue only if')
        return { title, detail: list((config.conditions ?? []).map((one) => sayCondition(one, fields))) }
      }
      case 'switch':
        return { title: t('step.switch', 'Choose by a value'), detail: fieldIn(fields, config.field)?.label ?? '' }
      case 'parallel':
        return { title: t('step.parallel', 'Side by side'), detail: '' }
      case 'loop':
        return { title: t('step.loop', 'Repeat for each'), detail: fieldIn(fields, config.list)?.label ?? '' }
      case 'ai_decision':
        return { title: t('step.aiDecision', 'AI chooses a way'), detail: config.question ?? '' }
      case 'ai_agent':
        return { title: t('step.aiAgent', 'AI works towards a goal'), detail: config.goal ?? '' }
    }
  }

  /** What an automation does, in one line; `actions` is an older form. */
  function automationActionSummary(automation: {
    steps?: AutomationStep[]
    actions?: { type?: string; action_type?: string }[]
  }) {
    const { steps = [], actions = [] } = automation
    if (steps.length > 0) {
      const [first, ...others] = steps.filter(({ step_type }) => step_type === 'action')
      if (!first)
        return t('flowWorkflows.automations.stepsCount', '{{count}} steps', {
          defaultValue_one: '{{count}} step',
          count: steps.length,
        })
      const name = nameOf(first.action_type)
      if (others.length === 0) return name
      return t('flowWorkflows.automations.namePlusMore', '{{name}} +{{count}} more', { name, count: others.length })
    }
    const [action] = actions
    return action
      ? nameOf(action.type ?? action.action_type ?? '')
      : t('flowWorkflows.automations.noActions', 'No actions')
  }

  return { describe, scheduleLabel, automationActionSummary }
}

export type StepWords = ReturnType<typeof useStepWords>
