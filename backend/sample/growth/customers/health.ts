import { halden, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type Health = [company: string, score: number, weeklyChange: number, champions: number, blockers: number]

/** Their scores are those that follow from the other rows of the sample. */
const companies: Health[] = [
  ['Nordhem Living', 100, 1.5, 2, 0],
  ['Hotel Marés', 85, -0.5, 1, 0],
  ['Restaurant Havn', 30, -4, 1, 0],
  ['Lindqvist Hotels', 100, 2, 1, 1],
  ['Brevik Shipping', 25, -5, 0, 2],
]

const riskLevel = (score: number) => (score <= 30 ? 'high' : score <= 60 ? 'medium' : 'low')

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
      weeks.map((week) => ({
        ...point(company, week),
        id: sampleId(`Health of ${company[0]}, ${week} weeks ago`),
        recorded_at: start.at(-7 * week, '06:00'),
      })),
    ),
  }
}
