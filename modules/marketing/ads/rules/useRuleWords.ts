/*
 * Puts stored ad rules and their runs into translated sentences. A hook first builds a lookup that
 * finds the one currency a rule counts in. The main hook takes that lookup, the translator and the
 * number formatter, and returns the choices for a rule form together with functions that word one
 * rule or one run. A rule is read in three parts: its conditions, its action and its pause between
 * actions. A run is worded from the figures stored with it, so it does not need the currency
 * lookup.
 */
import { useQuery } from '@tanstack/react-query'
import {
  adMetrics,
  metricOf,
  toRuleTrigger,
  usualBudgetStep,
  type AdAutomationRule,
  type AdMetric,
  type RuleAction,
} from '~/packages/core/marketing/adRules'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { formatAdMoney } from '~/modules/marketing/ads/ads'
import { adAccountsQuery } from '~/modules/marketing/ads/adsData'
import type { RuleRun } from './rulesData'

/**
 * These two are written with a currency. Of the others, ctr gets a percent sign in whenOf, and the
 * rest are plain counts.
 */
const isMoney = (metric: AdMetric) => metric === 'spend' || metric === 'cpa'

/** The currency in which a rule counts; none where its accounts have several. */
export function useRuleCurrency() {
  // Until the accounts have loaded the list is empty, so no currency is found and whenOf writes
  // plain numbers.
  const { data: accounts = [] } = useQuery(adAccountsQuery(useWorkspaceId()))
  return ({ platform, account_id }: { platform: string | null; account_id: string | null }): string | undefined => {
    // A rule without a platform or an account is not narrowed on that side; with neither, it
    // counts over all the accounts loaded here.
    const own = accounts.filter(
      (one) => (!platform || one.platform === platform) && (!account_id || one.id === account_id),
    )
    const currencies = new Set(own.map(({ currency }) => currency))
    // Accounts in EUR and EUR give a set of one, so the first account's currency holds for all.
    // EUR and USD give two, and no match gives none; both end as undefined.
    return currencies.size === 1 ? own[0]?.currency : undefined
  }
}

/** What a rule can look at and do, and what a given one says. */
export function useRuleWords() {
  const { t, i18n } = useTranslation('ads')
  const { number } = useNumber()
  const currencyOf = useRuleCurrency()
  const metrics: Record<AdMetric, string> = {
    spend: t('rules.metric.spend', 'Spend'),
    conversions: t('conversions', 'Conversions'),
    cpa: t('rules.metric.cpa', 'Cost per conversion'),
    clicks: t('clicks', 'Clicks'),
    impressions: t('impressions', 'Impressions'),
    ctr: t('rules.metric.ctr', 'CTR'),
  }
  const actions: Record<RuleAction, string> = {
    pause: t('rules.act.pause', 'Pause the campaign'),
    enable: t('rules.act.enable', 'Resume the campaign'),
    increase_budget: t('rules.act.increase', 'Raise the budget'),
    decrease_budget: t('rules.act.decrease', 'Lower the budget'),
    notify: t('rules.act.notify', 'Send an alert'),
    add_label: t('rules.act.label', 'Add a label'),
  }
  // Each metric yields two choices, such as spend_above and spend_below. The suffix matters:
  // whenOf tells the direction of a trigger by its ending.
  const triggers = adMetrics.flatMap((metric) => [
    { value: `${metric}_above`, label: t('rules.above', '{{figure}} above', { figure: metrics[metric] }) },
    { value: `${metric}_below`, label: t('rules.below', '{{figure}} below', { figure: metrics[metric] }) },
  ])

  /** "In the last 7 days: Spend above €50 and Conversions below 1" */
  const whenOf = (rule: AdAutomationRule): string => {
    const currency = currencyOf(rule)
    // Whole amounts go without decimals: 50 % 1 is 0, so 50 is written with none, while 12.5 % 1
    // is 0.5 and gives two. Without a single currency the bare number is written, since a sign
    // would be wrong for some accounts.
    const amountOf = (metric: AdMetric | undefined, amount: number) => {
      if (metric === 'ctr') return `${number(amount)}%`
      return metric && isMoney(metric) && currency
        ? formatAdMoney(amount, { currency, decimals: amount % 1 ? 2 : 0 })
        : number(amount)
    }
    const conditions = toRuleTrigger(rule).map(({ trigger_type: type, threshold }) => {
      const metric = metricOf(type)
      // A trigger type with no known metric shows its raw type as the figure, so the condition
      // still appears in the sentence.
      const values = { figure: metric ? metrics[metric] : type, amount: amountOf(metric, threshold) }
      return type.endsWith('_above')
        ? t('rules.aboveAmount', '{{figure}} above {{amount}}', values)
        : t('rules.belowAmount', '{{figure}} below {{amount}}', values)
    })
    // Any value other than "any" joins the conditions with "and". Intl.ListFormat then supplies
    // the commas and the joining word of the reader's language.
    const type = rule.condition_logic === 'any' ? 'disjunction' : 'conjunction'
    const found = new Intl.ListFormat(i18n.language, { type }).format(conditions)
    const days = rule.trigger_lookback_days
    // The count chooses the plural form: 1 gives "In the last day", 7 gives "In the last 7 days".
    return t('rules.when', {
      defaultValue_one: 'In the last day: {{conditions}}',
      defaultValue_other: 'In the last {{count}} days: {{conditions}}',
      count: days,
      conditions: found,
    })
  }

  /** "Raise its budget by 20%" */
  const thenOf = ({ action_type: action, action_value: value, action_config, name }: AdAutomationRule): string => {
    // A step of 0 is kept, because ?? replaces just null and undefined.
    const percent = number(value ?? usualBudgetStep)
    // Every sentence is built first and the action then picks one by its key, so the percentage is
    // worked out even for actions that do not use it. A label rule without its own text uses the
    // name of the rule.
    return {
      pause: t('rules.then.pause', 'Pause the campaign'),
      enable: t('rules.then.enable', 'Resume the campaign'),
      increase_budget: t('rules.then.increase', 'Raise its budget by {{percent}}%', { percent }),
      decrease_budget: t('rules.then.decrease', 'Lower its budget by {{percent}}%', { percent }),
      notify: t('rules.then.notify', 'Alert ad admins'),
      add_label: t('rules.then.label', 'Label it “{{label}}”', { label: action_config.label_text ?? name }),
    }[action]
  }

  /** "At most every 24 hours for each campaign" */
  const restOf = ({ cooldown_hours: hours }: AdAutomationRule): string =>
    t('rules.rest', {
      defaultValue_one: 'At most every hour for each campaign',
      defaultValue_other: 'At most every {{count}} hours for each campaign',
      count: hours,
    })

  /** "€61.20 spent, 80 clicks, 0 conversions in 7 days" */
  const figuresOf = ({ figures }: RuleRun): string => {
    // The figures are loose JSON, so numbers are converted before they are formatted. An empty
    // currency text becomes undefined, which leaves formatAdMoney without a currency instead of
    // with an empty one.
    const { currency, spend, clicks, conversions, days } = jsonObject(figures)
    return t('rules.figures', '{{spend}} spent, {{clicks}} clicks, {{conversions}} conversions in {{days}} days', {
      spend: formatAdMoney(Number(spend), { currency: jsonText(currency) || undefined }),
      clicks: number(Number(clicks)),
      conversions: number(Number(conversions)),
      days,
    })
  }
  return { actions, triggers, whenOf, thenOf, restOf, figuresOf }
}
