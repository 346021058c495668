import { text, type Text } from '~/packages/core/text'
import { comparisonOf, type RuleCondition } from '~/packages/core/marketing/adRules'
import { translations } from '~/packages/core/translations'
import { emptyRuleForm, type RuleForm } from './rules'

type Wanted = Pick<RuleForm, 'action_type'> &
  Partial<
    Pick<RuleForm, 'platform' | 'scope' | 'trigger_type' | 'trigger_threshold' | 'action_value' | 'cooldown_hours'>
  >

/** A rule that many want, to begin from. */
export type RuleTemplate = Wanted & {
  name: Text
  description: Text
  /** In place of one trigger: figures with their directions, and thresholds. */
  conditions?: [trigger: string, threshold: number][]
}

export const ruleTemplates: RuleTemplate[] = [
  {
    name: text('ads:templates.nothing', 'Pause what brings nothing'),
    description: text('ads:templates.nothingText', 'More than 50 spent in a week, and no conversion'),
    conditions: [
      ['spend_above', 50],
      ['conversions_below', 1],
    ],
    action_type: 'pause',
  },
  {
    name: text('ads:templates.dear', 'Pause what costs too much'),
    description: text('ads:templates.dearText', 'A conversion costs more than 40'),
    trigger_type: 'cpa_above',
    trigger_threshold: '40',
    action_type: 'pause',
  },
  {
    name: text('ads:templates.good', 'Give more to what works'),
    description: text(
      'ads:templates.goodText',
      'A conversion costs less than 10: 20% more budget, at most every three days',
    ),
    trigger_type: 'cpa_below',
    trigger_threshold: '10',
    action_type: 'increase_budget',
    action_value: '20',
    cooldown_hours: '72',
  },
  {
    name: text('ads:templates.dull', 'Spend less where few click'),
    description: text('ads:templates.dullText', 'Fewer than 0.5% of people click: 20% less budget'),
    trigger_type: 'ctr_below',
    trigger_threshold: '0.5',
    action_type: 'decrease_budget',
    action_value: '20',
  },
  {
    name: text('ads:templates.silent', 'Alert when nobody sees an ad'),
    description: text('ads:templates.silentText', 'Fewer than 100 impressions in a week'),
    trigger_type: 'impressions_below',
    trigger_threshold: '100',
    action_type: 'notify',
  },
]

const conditionOf = ([trigger_type, threshold]: [string, number]): RuleCondition => ({
  id: crypto.randomUUID(),
  trigger_type,
  threshold,
  comparison: comparisonOf(trigger_type),
})

/** The form filled from a template. */
export function formOfTemplate({ name, description, conditions = [], ...given }: RuleTemplate): RuleForm {
  return {
    ...emptyRuleForm,
    ...given,
    name: translations.t(name.key, name.english),
    description: translations.t(description.key, description.english),
    use_advanced_mode: conditions.length > 0,
    trigger_conditions: conditions.map(conditionOf),
  }
}
