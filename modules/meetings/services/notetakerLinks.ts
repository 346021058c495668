import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { backendClient } from '~/packages/db/backendClient'

/** The note-taker of a meeting: its bot, and later what it wrote. */
export type NotetakerLink = {
  meetingCode: string
  transcriptionId: string | null
  botStatus: string | null
  createdAt: string
}

const latest = 200
/** Also those that are only planned. */
const absent = ['marked', 'done', 'completed', 'failed', 'cancelled', 'left']

/** The bot is on its way into the meeting, or there. */
export const isNotetakerLinkActive = ({ botStatus }: NotetakerLink): boolean =>
  botStatus !== null && !absent.includes(botStatus)

/** The note-takers of these meetings, by code. The newest of a meeting counts. */
export function useMeetingNotetakerLinks(meetingCodes: string[]) {
  const userId = useUserId()
  const codes = [...new Set(meetingCodes)].toSorted()
  return useQuery({
    queryKey: ['meeting-notetaker-links', userId, codes.join(',')],
    queryFn: async ({ signal }): Promise<Map<string, NotetakerLink>> => {
      const { data } = await backendClient
        .from('notetaker_scheduled_recordings')
        .select('id, meeting_url, transcription_id, bot_status, created_at')
        .order('created_at', { ascending: false })
        .limit(latest)
        .abortSignal(signal)
        .throwOnError()
      const links = new Map<string, NotetakerLink>()
      for (const { meeting_url, transcription_id, bot_status, created_at } of data) {
        const meetingCode = codes.find((code) => meeting_url?.includes(code))
        if (!meetingCode || links.has(meetingCode)) continue
        links.set(meetingCode, {
          meetingCode,
          transcriptionId: transcription_id,
          botStatus: bot_status,
          createdAt: created_at,
        })
      }
      return links
    },
    enabled: Boolean(userId) && codes.length > 0,
    staleTime: 30_000,
  })
}
