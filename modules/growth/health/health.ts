import { CircleCheck, Eye, TriangleAlert } from 'lucide-react'
import { text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import type { States } from '~/shared/records/states'

export type RiskLevel = 'high' | 'watching' | 'healthy'

export const riskLevels: States<RiskLevel> = {
  high: { label: text('crm:i18n.highRisk', 'High Risk'), icon: TriangleAlert, tone: 'red' },
  watching: { label: text('health:watching', 'Watching'), icon: Eye, tone: 'amber' },
  healthy: { label: text('crm:i18n.healthy', 'Healthy'), icon: CircleCheck, tone: 'green' },
}

/** From which risk on a customer belongs to a group, and below which. */
export const riskBounds: Record<RiskLevel, { from: number; below: number }> = {
  high: { from: 0.7, below: Infinity },
  watching: { from: 0.4, below: 0.7 },
  healthy: { from: -Infinity, below: 0.4 },
}

export const riskLevelOf = (risk: number): RiskLevel => (risk >= 0.7 ? 'high' : risk >= 0.4 ? 'watching' : 'healthy')

export type Signal = { kind: string; count: number }

/** What speaks for somebody's leaving. Anything but a list says nothing. */
export const signalsOf = (stored: Json): Signal[] =>
  Array.isArray(stored)
    ? stored.flatMap((one) =>
        one && typeof one === 'object' && !Array.isArray(one) && typeof one.kind === 'string'
          ? { kind: one.kind, count: Number(one.count) || 0 }
          : [],
      )
    : []
