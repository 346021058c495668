import { halden, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type Health = [company: string, score: number, weeklyChange: number, champions: number, blockers: number]

const companies: Health[] = [
  ['Nordhem Living', 84, 2, 2, 0],
  ['Hotel Marés', 52, -2, 1, 0],
  ['Restaurant Havn', 36, -3.5, 1, 0],
  ['Lindqvist Hotels', 66, -1, 1, 1],
  ['Brevik Shipping', 12, -4, 0, 2],
]

const riskLevel = (score: number) => (score < 40 ? 'high' : score < 70 ? 'medium' : 'low')

export function healthRows(start: SampleStart) {
  const point = ([company, score, change, champion_count, blocker_count]: Health, weeksAgo: number) => {
    const health_score = Math.round(score - change * weeksAgo + (weeksAgo % 3))
    const row = { workspace_id: halden, company_id: sampleId(company), champion_count, blocker_count }
    return { ...row, health_score, risk_level: riskLevel(health_score) }
  }
  const weeks = Array.from({ length: 12 }, (_, index) => index + 1)
  return {
    hub_account_health: companies.map((company) => point(company, 0)),
    hub_account_health_history: companies.flatMap((company) =>
      weeks.map((week) => ({ ...point(company, week), recorded_at: start.at(-7 * week, '06:00') })),
    ),
  }
}
