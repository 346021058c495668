import type { Database } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

type Log = Database['public']['Tables']['hub_communication_logs']['Row']
export type LiveChat = Pick<
  Log,
  'id' | 'transcript' | 'status' | 'ai_handled' | 'metadata' | 'updated_at' | 'created_at' | 'from_number'
> & {
  contact: { id: string; full_name: string | null } | null
}

export type ChatHolder = { id: string; name: string }

/** Who has taken a chat over from the AI. */
export function holderOf({ metadata }: Pick<Log, 'metadata'>): ChatHolder | undefined {
  const { taken_over_by, taken_over_by_name } = jsonObject(jsonObject(metadata).human_takeover)
  const id = jsonText(taken_over_by)
  return id ? { id, name: jsonText(taken_over_by_name) } : undefined
}

/** What a colleague wrote, and the chat on the website has not shown for a while: its visitor has left. */
export const isUnseen = ({ metadata }: Pick<Log, 'metadata'>, now: Date): boolean => {
  const { pending_human_replies: replies } = jsonObject(metadata)
  return (Array.isArray(replies) ? replies : []).some((reply) => {
    const { delivered_at, timestamp } = jsonObject(reply)
    return !delivered_at && Date.parse(jsonText(timestamp)) < now.getTime() - 20_000
  })
}

export const wantsPerson = ({ metadata }: Pick<Log, 'metadata'>): boolean => jsonObject(metadata).wants_person === true

export type SaidLine = { speaker: 'Visitor' | 'AI' | 'Agent'; clock: string; text: string }

/** What was said, from the lines of a transcript: one that begins with a clock and a name is somebody's. */
export function linesOf(transcript: string | null): SaidLine[] {
  const lines: SaidLine[] = []
  for (const line of (transcript ?? '').split('\n')) {
    const [, clock = '', speaker, text = ''] = /^\[([^\]]{1,20})\] (Visitor|AI|Agent): (.*)$/.exec(line) ?? []
    const last = lines.at(-1)
    if (speaker) lines.push({ speaker: speaker as SaidLine['speaker'], clock, text })
    else if (last) last.text += `\n${line.replace(/^ /, '')}`
  }
  return lines
}

/** "14:05", from the "02:05:09 PM" that transcripts have in every language. */
export function readClock(clock: string, language: string): string {
  const [, hour = '', minute = '', half] = /^(\d\d):(\d\d):\d\d ([AP])M$/.exec(clock) ?? []
  if (!half) return clock
  const at = Date.UTC(2000, 0, 1, (Number(hour) % 12) + (half === 'P' ? 12 : 0), Number(minute))
  return new Date(at).toLocaleTimeString(language, { timeStyle: 'short', timeZone: 'UTC' })
}

export const visitorName = ({ contact, from_number }: LiveChat, otherwise: string): string =>
  contact?.full_name || from_number || otherwise
