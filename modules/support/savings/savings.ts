import { categorizeAIOperation, formatAIOperationName, type AiCategory } from '~/packages/core/ai/aiOperations'
import type { Database } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

type Tables = Database['public']['Tables']
export type SavingsRow = Tables['ai_savings_settings']['Row']
export type AiUse = Pick<
  Tables['ai_credit_transactions']['Row'],
  'id' | 'user_id' | 'amount' | 'feature' | 'created_at'
>
export type FeatureUses = { feature: string; total_actions: number; month_actions: number }

/** What an hour of people's work costs. The shares come on top, as parts of one. */
export type HumanCost = {
  hourlyRateCents: number
  integrationTaxPct: number
  subscriptionTaxPct: number
  managementTaxPct: number
  riskTaxPct: number
  /** How long a person needs for what AI did, by its name. */
  featureMinutes: Record<string, unknown>
  currency: string
}

/** What an hour usually costs, in cents. */
const usualRates: Record<string, number | undefined> = {
  EUR: 4500,
  USD: 5000,
  GBP: 4000,
  CHF: 4500,
  CAD: 7000,
  AUD: 7500,
  NOK: 50_000,
  SEK: 50_000,
  DKK: 34_000,
}

/** It begins in the currency of the workspace, or in euros where no usual rate is known in that. */
export function savingsSettingsFromRow(row: Partial<SavingsRow> | undefined, own = 'EUR'): HumanCost {
  const currency = row?.currency ?? (row?.hourly_rate_cents || usualRates[own] ? own : 'EUR')
  return {
    hourlyRateCents: Number(row?.hourly_rate_cents ?? usualRates[currency] ?? 4500),
    integrationTaxPct: Number(row?.integration_tax_pct ?? 0.15),
    subscriptionTaxPct: Number(row?.subscription_tax_pct ?? 0.05),
    managementTaxPct: Number(row?.management_tax_pct ?? 0.1),
    riskTaxPct: Number(row?.risk_tax_pct ?? 0.05),
    featureMinutes: jsonObject(row?.feature_minutes),
    currency,
  }
}

/** In cents: the rate, raised by the sum of the shares. */
export function costOfHour(cost: HumanCost): number {
  const shares = cost.integrationTaxPct + cost.subscriptionTaxPct + cost.managementTaxPct + cost.riskTaxPct
  return cost.hourlyRateCents * (1 + shares)
}

const usualMinutes: Record<AiCategory, number> = {
  'High-Value Generation': 20,
  'Document Generation': 15,
  'Voice & Communication': 6,
  'Knowledge & Ingestion': 5,
  'CRM & Data': 4,
  'Assets & DAM': 3,
  'Standard AI Operations': 5,
}

/** How long a person needs for it, as the workspace says, or as it usually takes. */
export function minutesOf({ featureMinutes }: HumanCost, feature: string): number {
  const own = featureMinutes[feature]
  return typeof own === 'number' && Number.isFinite(own) ? own : usualMinutes[categorizeAIOperation(feature)]
}

export type FeatureSavings = {
  feature: string
  label: string
  actions: number
  monthActions: number
  minutesPerAction: number
  minutesSaved: number
  monthMinutesSaved: number
  moneySavedCents: number
  monthMoneySavedCents: number
}

const sums = ['minutesSaved', 'monthMinutesSaved', 'moneySavedCents', 'monthMoneySavedCents'] as const
export type AiSavings = Record<(typeof sums)[number], number> & {
  totalActions: number
  monthActions: number
  byFeature: FeatureSavings[]
}

/** What the work of AI would have cost people in hours and money, the dearest first. */
export function computeAiSavings(uses: FeatureUses[], cost: HumanCost, nameOf = formatAIOperationName): AiSavings {
  const perMinute = costOfHour(cost) / 60
  const byFeature = uses
    .map(({ feature, total_actions: actions, month_actions: monthActions }) => {
      const minutesPerAction = minutesOf(cost, feature)
      const [minutesSaved, monthMinutesSaved] = [minutesPerAction * actions, minutesPerAction * monthActions]
      return {
        feature,
        label: nameOf(feature),
        actions,
        monthActions,
        minutesPerAction,
        minutesSaved,
        monthMinutesSaved,
        moneySavedCents: minutesSaved * perMinute,
        monthMoneySavedCents: monthMinutesSaved * perMinute,
      }
    })
    .toSorted((one, other) => other.moneySavedCents - one.moneySavedCents)
  const sumOf = (field: Exclude<keyof FeatureSavings, 'feature' | 'label'>) =>
    byFeature.reduce((sum, one) => sum + one[field], 0)
  return {
    totalActions: sumOf('actions'),
    monthActions: sumOf('monthActions'),
    minutesSaved: sumOf('minutesSaved'),
    monthMinutesSaved: sumOf('monthMinutesSaved'),
    moneySavedCents: sumOf('moneySavedCents'),
    monthMoneySavedCents: sumOf('monthMoneySavedCents'),
    byFeature,
  }
}

const units = (cents: number) => (cents / 100).toFixed(2)
const hours = (minutes: number) => (minutes / 60).toFixed(1)
/** Without what binary numbers add to a half: 0.145 is 14.5 %. */
const percent = (share: number) => `${Math.round(Number((share * 100).toFixed(6)))}%`

/** The savings as a file for spreadsheet programs. */
export function writeSavingsReport(cost: HumanCost, savings: AiSavings, now: Date): string {
  return [
    'AI Hub — Savings Report',
    `Generated,${now.toISOString()}`,
    '',
    `Blended human rate (per hour),${units(cost.hourlyRateCents)}`,
    `Integration tax,${percent(cost.integrationTaxPct)}`,
    `Subscription tax,${percent(cost.subscriptionTaxPct)}`,
    `Management overhead,${percent(cost.managementTaxPct)}`,
    `Risk premium,${percent(cost.riskTaxPct)}`,
    `Effective human cost (per hour),${units(costOfHour(cost))}`,
    '',
    'Feature,Actions,Minutes per action,Hours saved,Money saved',
    ...savings.byFeature.map(({ label, actions, minutesPerAction, minutesSaved, moneySavedCents }) =>
      [
        `"${label.replaceAll('"', '""')}"`,
        actions,
        minutesPerAction,
        hours(minutesSaved),
        units(moneySavedCents),
      ].join(),
    ),
    '',
    `Total,${savings.totalActions},,${hours(savings.minutesSaved)},${units(savings.moneySavedCents)}`,
  ].join('\n')
}
