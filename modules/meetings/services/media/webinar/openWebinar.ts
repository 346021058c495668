/*
 * Builds the media client of a presenter and decides, when its meeting is opened, what carries it.
 * The call server is asked for a token of the hosted service; with one the RealtimeKit client is
 * started, without one the forwarded meeting. Both are handed on as a MeetingObject, so the client
 * need not know which it got.
 */
import type { RealtimeChannel } from '@supabase/realtime-js'
import { askWebinar } from '~/modules/meetings/services/call/callServer'
import type { MediaClientConfig } from '~/modules/meetings/services/media/CloudflareMediaClient'
import type { MeetingMediaClient } from '~/modules/meetings/services/media/meetingMediaClient'
import { openForwardedMeeting } from './forwardedMeeting'
import type { MeetingObject } from './meetingObject'
import { RealtimeKitMediaClient } from './RealtimeKitMediaClient'

type Wish = Omit<MediaClientConfig, 'channel'> & {
  openChannel: () => RealtimeChannel
  closeChannel: (channel: RealtimeChannel) => void
}

/** The client of those who present a webinar: at the hosted service where this copy has an account, else by its own unit. */
export function openWebinar({ token, getNewSession, ...config }: Wish): MeetingMediaClient {
  const { userId } = config
  return new RealtimeKitMediaClient({
    ...config,
    defaultVideo: true,
    async openMeeting(session, onPublished) {
      const { authToken } = await askWebinar<{ authToken: string | null }>(token, 'token')
      if (!authToken) return openForwardedMeeting({ userId, token, session, getNewSession, onPublished })
      // Loaded only here, so that presenters on the own unit never fetch this library.
      const { default: RealtimeKitClient } = await import('@cloudflare/realtimekit')
      const meeting = await RealtimeKitClient.init({ authToken, defaults: { audio: false, video: false } })
      return meeting as unknown as MeetingObject
    },
  })
}
