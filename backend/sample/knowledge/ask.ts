import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import type { AskMessage, AskPassage } from '~/packages/core/ai/askMessages'

const file = (fileName: string, score: number): AskPassage => {
  const documentId = sampleId(`Knowledge ${fileName}`)
  return { documentId, fileName, sourceUrl: `/intelligence/kb?document=${documentId}`, place: 1, score }
}
const page = (fileName: string, score: number): AskPassage => {
  const entityId = sampleId(`Wiki page ${fileName}`)
  const documentId = sampleId(`Document of page ${fileName}`)
  return { documentId, entityId, fileName, sourceUrl: `/knowledge/${entityId}`, place: 1, score }
}

type Turn = [question: string, answer: string, sources: AskPassage[]]

const conversations: [daysAgo: number, clock: string, turns: Turn[]][] = [
  [
    1,
    '15:10',
    [
      [
        'Which glazes are safe for food?',
        '**Pine** and **Fjord** are. **Ember** is not: it goes on vases alone [Food-safe glazes.docx].\n\nThe blue glaze stays out of cups until the lead test is back [Blue glaze, cone 6.txt].',
        [
          file('Food-safe glazes.docx', 0.4),
          file('Blue glaze, cone 6.txt', 0.2),
          file('Glaze chart 2026.pdf', 0.1),
          file('Satin white, notes.md', 0.1),
        ],
      ],
      [
        'At which cone do we fire Pine?',
        'At cone 6, with 3 % copper [Glaze chart 2026.pdf].',
        [file('Glaze chart 2026.pdf', 0.3), page('Firing curves', 0.1)],
      ],
    ],
  ],
  [
    4,
    '09:25',
    [
      [
        'What happens when a shop reports broken plates?',
        'We replace them when a photo reaches us within five days [Terms for shops.docx].\n\nCustomers of our own shop can send everything back within 60 days, and we pay for the way when something is broken [Returns.txt].',
        [file('Terms for shops.docx', 0.4), file('Returns.txt', 0.3), file('Shipping zones.xlsx', 0.1)],
      ],
    ],
  ],
  [
    12,
    '11:40',
    [
      [
        'By when do we have to cancel the gas contract?',
        'By the end of September. Otherwise it renews by itself when it ends in December [Gas contract, summary.txt].',
        [file('Gas contract, summary.txt', 0.5), file('When the alarm rings.docx', 0.1)],
      ],
    ],
  ],
]

/** What Maya has asked, with the sources of the answers. */
export default sample({
  rows: (start) => ({
    ai_search_sessions: conversations.map(([daysAgo, clock, turns]) => {
      const asked = Date.parse(start.at(-daysAgo, clock))
      const [[name] = ['']] = turns
      const messages = turns.flatMap(([question, answer, sources], index): AskMessage[] => {
        const time = (seconds: number) => new Date(asked + index * 60_000 + seconds * 1000).toISOString()
        return [
          { id: sampleId(`Asked: ${question}`), role: 'user', content: question, timestamp: time(0) },
          { id: sampleId(`Answer: ${question}`), role: 'assistant', content: answer, timestamp: time(4), sources },
        ]
      })
      return {
        id: sampleId(`Conversation: ${name}`),
        workspace_id: halden,
        user_id: sampleId('Maya Okafor'),
        name,
        messages,
        created_at: start.at(-daysAgo, clock),
        updated_at: start.at(-daysAgo, clock),
      }
    }),
  }),
})
