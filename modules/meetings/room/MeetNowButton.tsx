import { Video } from 'lucide-react'
import { useNavigate } from 'react-router'
import { createHostedMeeting } from '~/modules/calendar/services/hostedMeetings'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { showFailure } from '~/shared/notices/showFailure'
import { IconButton } from '~/shared/ui/IconButton'

/** What all colleagues may read: private channels and conversations stay out of the names of meetings. */
async function publicNameOf(channelId: string): Promise<string | null | undefined> {
  const { data } = await backendClient.from('chat_channels').select('name, type').eq('id', channelId).maybeSingle()
  return data?.type === 'public' ? data.name : undefined
}

/** Opens a room for the people of a conversation, who find the link to it there. */
export function MeetNowButton({ recordId: channelId }: { recordId: string }) {
  const { t } = useTranslation('meeting')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const failed = t('meetNowFailed', 'The meeting could not be started')
  async function begin() {
    try {
      const name = await publicNameOf(channelId)
      const title = name ? t('meetingIn', 'Meeting in #{{name}}', { name }) : t('untitled', 'Meeting')
      const { result, error } = await createHostedMeeting({ workspaceId, title, channelId })
      if (!result) throw new Error(error)
      const content = `[${t('joinMeeting', 'Join the meeting')}](${result.joinUrl})`
      await backendClient
        .from('chat_messages')
        .insert({ workspace_id: workspaceId, channel_id: channelId, user_id: userId, content, content_type: 'text' })
        .throwOnError()
      await navigate(result.joinUrl)
    } catch (error) {
      showFailure(error, failed)
    }
  }
  return <IconButton icon={Video} label={t('meetNow', 'Meet now')} loading={false} onClick={begin} />
}
