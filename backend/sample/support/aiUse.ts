import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/** What AI is asked for, how often in thirty days, by whom, and with how many tokens. */
const uses: [feature: string, times: number, name: string | null, tokens: number][] = [
  ['webchat-ai', 64, null, 2_140],
  ['answer-text', 31, null, 1_650],
  ['mail-ai', 41, 'Nadia Rossi', 1_480],
  ['assess-ticket', 38, null, 1_120],
  ['write-ticket-reply', 29, 'Oskar Nyman', 1_960],
  ['knowledge-ask', 26, 'Aiko Maeda', 3_310],
  ['translate-text', 22, 'Priya Raman', 880],
  ['read-inbox-item', 18, null, 4_200],
  ['process-recording', 9, null, 11_600],
  ['generate-image', 14, 'Freya Holm', 20_000],
  ['change-design', 12, 'Freya Holm', 6_750],
  ['translate-design', 6, 'Jonas Lind', 5_240],
  ['write-document', 11, 'Jonas Lind', 3_020],
  ['crm-data-quality', 4, 'Priya Raman', 2_870],
  ['sort-bank-lines', 5, 'Elin Berg', 3_940],
  ['lead-call', 17, null, 310],
]

/** Spread over the days and hours of work, the same at each start. Those of today lie before most people come. */
const momentOf = (feature: number, time: number, times: number) => {
  const day = -Math.floor(((time + (feature % 3) / 3) * 30) / times)
  const minutes = (feature * 37 + time * 53) % (day === 0 ? 60 : 540)
  const pad = (part: number) => String(part).padStart(2, '0')
  return [day, `${pad((day === 0 ? 6 : 8) + Math.floor(minutes / 60))}:${pad(minutes % 60)}`] as const
}

/** Thirty days in which AI took work off the team. */
export default sample({
  rows: (start) => ({
    ai_credit_transactions: uses.flatMap(([feature, times, name, tokens], index) =>
      Array.from({ length: times }, (_, time) => ({
        id: sampleId(`AI use ${feature} ${time}`),
        workspace_id: halden,
        user_id: name && sampleId(name),
        feature,
        amount: -tokens - ((time * 97) % 400),
        created_at: start.at(...momentOf(index, time, times)),
      })),
    ),
    ai_savings_settings: [{ workspace_id: halden, hourly_rate_cents: 5200 }],
  }),
})
