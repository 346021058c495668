import { useMemo } from 'react'
import { currentCall } from '~/modules/meetings/services/call/callState'
import { getDeviceHints } from '~/modules/meetings/services/media/getDeviceHints'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { type FeedbackConfig, feedbackConfigOf } from '~/shared/feedback/feedbackConfig'
import { FeedbackForm } from '~/shared/feedback/FeedbackForm'

/** Reports from a call carry everything that helps to understand it. */
export function useMeetingFeedbackConfig(collectExtraMetadata: () => Record<string, unknown>): FeedbackConfig {
  const { session } = useOmnarSession()
  const { user_id, email, display_name } = session ?? {}
  return useMemo(() => {
    const person =
      user_id && email !== undefined && display_name !== undefined ? { user_id, email, display_name } : null
    return { ...feedbackConfigOf(null, person), collectExtraMetadata }
  }, [user_id, email, display_name, collectExtraMetadata])
}

/** How the call stands, without names. */
function callDetails() {
  const { code, connection, startedAt, role, peers, own, hasMicrophone, hasSilentMicrophone } = currentCall()
  return {
    code,
    connection,
    role,
    minutes: Math.round((Date.now() - startedAt) / 60_000),
    people: peers.length + 1,
    cameras: peers.filter(({ video }) => video).length,
    own: { hasMicrophone, hasSilentMicrophone, isMuted: own.isMuted, hasCamera: Boolean(own.video) },
    device: getDeviceHints(),
  }
}

export const MeetingFeedback = ({ onClose }: { onClose: () => void }) => (
  <FeedbackForm config={useMeetingFeedbackConfig(callDetails)} mode="feedback" onClose={onClose} />
)
