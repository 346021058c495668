import { useState } from 'react'
import { useAgreed } from '~/modules/meetings/services/followUp/agreed'
import { FollowUpDialog } from '~/modules/meetings/services/followUp/FollowUp'
import { useCall } from '~/modules/meetings/services/call/callState'

/** Whoever led a meeting in which something was agreed is asked at once what becomes of it. */
export function FollowUpOfHost({ code }: { code: string }) {
  const meetingId = useCall((call) => call.meetingId)
  const title = useCall((call) => call.title)
  const meeting = { meetingId, title, meetingCode: code }
  const hasItems = useAgreed(meeting).length > 0
  const [isDone, setDone] = useState(false)
  return hasItems && !isDone && <FollowUpDialog meeting={meeting} onClose={() => setDone(true)} />
}
