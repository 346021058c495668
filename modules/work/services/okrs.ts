import { text, type Text } from '~/packages/core/text'
import type { Choice } from '~/shared/records/filters'
import type { Tone } from '~/shared/ui/tones'

/** How a goal is going. */
export const healths: (Choice & { tone: Tone })[] = [
  { value: 'on_track', label: text('work:okrs.onTrack', 'On track'), tone: 'green' },
  { value: 'at_risk', label: text('work:okrs.atRisk', 'At risk'), tone: 'orange' },
  { value: 'off_track', label: text('work:okrs.offTrack', 'Off track'), tone: 'red' },
]

/** How far an objective is. */
export const objectiveStatuses: { value: string; label: Text }[] = [
  { value: 'active', label: text('work:okrs.active', 'Active') },
  { value: 'completed', label: text('work:okrs.completed', 'Completed') },
  { value: 'cancelled', label: text('work:okrs.cancelled', 'Cancelled') },
]

export type OkrRiskItem = {
  key_result_id: string
  project_id: string
  key_result_name: string
  key_result_health: string
  objective_title: string
}

type RiskLink = {
  project_id: string
  key_result: {
    id: string
    title: string
    health: string | null
    objective: { title: string; status: string } | null
  } | null
}

/** What is not on track, each goal once whatever projects serve it. */
export function risksIn(links: RiskLink[]): OkrRiskItem[] {
  const risks = links.flatMap(({ project_id, key_result }) => {
    if (!key_result?.health || key_result.health === 'on_track') return []
    const { id, title, health, objective } = key_result
    // Nobody works towards it any more.
    if (objective && objective.status !== 'active') return []
    const risk = { key_result_id: id, project_id, key_result_name: title, key_result_health: health }
    return [{ ...risk, objective_title: objective?.title ?? '' }]
  })
  return [...new Map(risks.map((risk) => [risk.key_result_id, risk])).values()]
}
