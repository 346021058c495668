import { bestWords } from '~/backend/functions/support/chat/answerCustomer'
import { bookTable } from '~/backend/functions/retail/guests/bookTable'
import type { Sql } from '~/backend/server/database/database'
import * as v from 'valibot'

/** What an agent can ask of us while it talks, in the words of the voice service. */
export const agentTools = {
  look_up: {
    description:
      'Finds what the company has written about a question. Use it before you answer anything about the company.',
    parameters: { question: 'What the caller wants to know, as a whole question' },
  },
  book_table: {
    description:
      'Books a table. Ask for everything it needs, repeat it to the caller, and book only after they have agreed. Days are written as 2026-05-31, times as 19:30.',
    parameters: {
      guest_name: 'The name of the guest',
      party_size: 'How many people come',
      date: 'The day',
      time: 'The time',
    },
  },
} as const
export type AgentTool = keyof typeof agentTools

const booking = v.object({
  guest_name: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(200)),
  party_size: v.pipe(
    v.union([v.string(), v.number()]),
    v.transform(Number),
    v.integer(),
    v.minValue(1),
    v.maxValue(500),
  ),
  date: v.pipe(v.string(), v.isoDate()),
  time: v.pipe(v.string(), v.regex(/^([01]\d|2[0-3]):[0-5]\d$/)),
})

/** For whom an agent works in a call. */
export type AgentCall = {
  id: string
  workspace_id: string
  other_number: string
  kb_collection_id: string | null
  venue_id: string | null
}

/** Does what the agent asks for, and answers in a sentence that it can go on from. */
export async function useAgentTool(sql: Sql, call: AgentCall, name: string, given: unknown): Promise<string> {
  if (name === 'look_up') {
    const asked = v.safeParse(v.object({ question: v.string() }), given)
    const question = asked.success ? asked.output.question.slice(0, 500) : ''
    const folders = call.kb_collection_id ? [call.kb_collection_id] : []
    const passages = await sql.query<{ title: string; body: string }>(
      'select title, body from search_knowledge($1, $2, 4, true, $3)',
      [call.workspace_id, question, folders],
    )
    const found = passages.flatMap(({ title, body }) => (body.trim() ? `${title}: ${bestWords(question, body)}` : []))
    return found.join('\n') || 'Nothing is written about that. Offer that a colleague calls back.'
  }
  if (name !== 'book_table' || !call.venue_id) return 'This is not possible.'
  const asked = v.safeParse(booking, given)
  if (!asked.success) return 'Something is missing or unclear. Ask for the name, how many come, the day and the time.'
  const { guest_name, party_size, date, time } = asked.output
  const [late] = await sql.query(
    'select from epos_venues v where id = $1 and ($2::date + $3::time) at time zone internal.clock_of(v) < now()',
    [call.venue_id, date, time],
  )
  if (late) return 'That time is over. Ask for another one.'
  const wish = { id: crypto.randomUUID(), venueId: call.venue_id, date, time, party: party_size, name: guest_name }
  const isBooked = await bookTable(sql, { ...wish, phone: call.other_number, source: 'agent' })
  return isBooked ? 'The table is booked.' : 'No table is free then. Offer another time.'
}
