/*
 * Asks the server how a webinar stands and goes on asking while it is idle. The answer is laid
 * over a full set of nulls, so a missing field reads as null, and an unknown or missing status
 * becomes idle.
 */
import { useQuery } from '@tanstack/react-query'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { WebinarPlayback } from '~/packages/core/meetings/webinar'

const states = ['live', 'ended', 'idle', 'not-found'] as const

/** How a webinar stands. Whoever waits asks every five seconds, and not while the page is hidden. */
export function useWebinarPlayback(meetingCode: string) {
  return useQuery({
    queryKey: ['webinar-playback', meetingCode],
    queryFn: async (): Promise<WebinarPlayback> => {
      const body = { action: 'get-livestream', meetingCode }
      const answer = await callAsVisitor<Partial<WebinarPlayback> | null>('/functions/v1/realtimekit-meeting', body)
      return {
        title: null,
        playbackUrl: null,
        scheduledAt: null,
        company: null,
        logo: null,
        color: null,
        ...answer,
        status: states.find((one) => one === answer?.status) ?? 'idle',
      }
    },
    enabled: meetingCode !== '',
    // Before the first answer there is no data, which counts as idle, so a failed first request
    // does not end the asking.
    refetchInterval: ({ state }) => ((state.data?.status ?? 'idle') === 'idle' ? 5000 : false),
  })
}
