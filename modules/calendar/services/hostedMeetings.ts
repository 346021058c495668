import { accessSettings, type MeetingAccess, type MeetingFormat } from '~/packages/core/meetings/meetingAccess'
import { wayIn } from '~/packages/core/meetings/wayIn'
import { callFunction } from '~/packages/db/callFunction'

export type HostedMeeting = { meetingId: string; meetingCode: string; joinUrl: string }
type Outcome = { result: HostedMeeting; error?: undefined } | { result: null; error?: string }

async function ask(body: object): Promise<Outcome> {
  try {
    const answer = await callFunction('meeting-manager', body)
    const { meetingId, meetingCode, error } = answer ?? {}
    if (error || !meetingId || !meetingCode) return { result: null, error }
    return { result: { meetingId, meetingCode, joinUrl: wayIn(meetingCode, 'colleague') } }
  } catch (error) {
    return { result: null, error: error instanceof Error ? error.message : undefined }
  }
}

type NewMeeting = {
  workspaceId: string
  title?: string
  /** The conversation in which it begins. */ channelId?: string
}

/** Makes a meeting with a room of ours. What fails is tried once more. */
export async function createHostedMeeting({ channelId, ...meeting }: NewMeeting): Promise<Outcome> {
  const settings = { ...accessSettings.workspace, ...(channelId && { channelId }) }
  const body = { action: 'create-meeting', settings, ...meeting }
  const first = await ask(body)
  if (first.result) return first
  await new Promise((resolve) => setTimeout(resolve, 600))
  return ask(body)
}

type Changes = {
  meetingId: string
  access?: MeetingAccess
  passcode?: string
  regenerateCode?: boolean
  title?: string
  format?: MeetingFormat
}

/** Changes who may enter, the code or the title of such a meeting. */
export function updateHostedMeeting({
  meetingId,
  access,
  passcode,
  regenerateCode,
  title,
  format,
}: Changes): Promise<Outcome> {
  const settings = {
    ...(access && accessSettings[access]),
    ...(format && { format }),
    ...(passcode !== undefined && { passcode: passcode.trim() }),
  }
  return ask({
    action: 'update-meeting',
    meetingId,
    ...(Object.keys(settings).length > 0 && { settings }),
    ...(regenerateCode && { regenerateCode }),
    ...(title && { title }),
  })
}
