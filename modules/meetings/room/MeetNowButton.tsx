import { Video } from 'lucide-react'
import { useNavigate } from 'react-router'
import { createHostedMeeting } from '~/modules/calendar/services/hostedMeetings'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { showFailure } from '~/shared/notices/showFailure'
import { IconButton } from '~/shared/ui/IconButton'

/** Opens a room for the people of a conversation, who find the link to it there. */
export function MeetNowButton({ recordId: channelId }: { recordId: string }) {
  const { t } = useTranslation('meeting')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const failed = t('meetNowFailed', 'The meeting could not be started')
  async function begin() {
    try {
      const { result, error } = await createHostedMeeting({ workspaceId, title: t('untitled', 'Meeting') })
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
