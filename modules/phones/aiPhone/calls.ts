import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

export const callsAddress = '/intelligence/call'
export const callAddress = (id: string) => `${callsAddress}?call=${id}`
export const numberAddress = (id: string) => `${callsAddress}/${id}`

export type Speaker = 'AI' | 'Caller'
export type TranscriptLine = { speaker: Speaker; text: string; timestamp?: string }

const isEntry = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

const wordsOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

const lineOf = (entry: unknown): TranscriptLine => {
  const { role, content, text, timestamp } = isEntry(entry) ? entry : {}
  return {
    speaker: role === 'user' ? 'Caller' : 'AI',
    text: wordsOf(content ?? text),
    ...(wordsOf(timestamp) && { timestamp: wordsOf(timestamp) }),
  }
}

/** What was said in a call, however it was written down. */
export function parseCallTranscript(stored: string | null | undefined): TranscriptLine[] {
  const words = stored?.trim()
  if (!words) return []
  try {
    const parsed: unknown = JSON.parse(words)
    return Array.isArray(parsed) ? parsed.map(lineOf) : []
  } catch {
    return words.split(/\n\s*\n/).flatMap((part) => {
      const [, speaker = 'AI', text = ''] = /^(?:(AI|Caller):\s*)?(.*)$/s.exec(part.trim()) ?? []
      return text ? { speaker: speaker as Speaker, text } : []
    })
  }
}

/** Who leads a call, and who took it from the agent. */
export function leaderOf(metadata: Json): { agent: string; person: string } {
  const about = jsonObject(metadata)
  return { agent: jsonText(about.agent_name), person: jsonText(jsonObject(about.human_takeover).taken_over_by_name) }
}

type Caller = {
  contact: { full_name: string | null } | null
  company: { name: string } | null
  other_number: string | null
}
export const nameOfCaller = ({ contact, company, other_number }: Caller): string =>
  contact?.full_name || company?.name || formatPhoneForDisplay(other_number)
