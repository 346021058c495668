import { Archive, CalendarPlus, Ellipsis, EyeOff, Info, LogOut, Star, StarOff } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import type { ChatChannel, People } from '~/modules/chat/channels/channel'
import { conversationActionRules, factsOf } from '~/modules/chat/channels/conversationActionRules'
import { useChannelActions } from '~/modules/chat/channels/useChannelActions'
import { PlanMeeting } from '~/modules/chat/conversation/PlanMeeting'

type Props = { channel: ChatChannel; people: People; onDetails: () => void }

/** What can be done with a conversation as a whole. */
export function ConversationMenu({ channel, people, onDetails }: Props) {
  const { t } = useTranslation('chat')
  const { isAppEnabled } = useModuleAccess()
  const { currentMembership } = useCurrentWorkspace()
  const { wish, hide, leave, archive } = useChannelActions()
  const [isPlanning, setPlanning] = useState(false)
  const may = conversationActionRules(factsOf(channel, currentMembership?.role))
  const isMember = channel.role !== null
  return (
    <>
      <DropdownMenu
        align="end"
        trigger={<IconButton icon={Ellipsis} label={t('more', 'More')} />}
        entries={[
          { label: t('details', 'People and settings'), icon: Info, onSelect: onDetails },
          isMember && {
            label: channel.is_starred ? t('unstar', 'Remove star') : t('star', 'Add star'),
            icon: channel.is_starred ? StarOff : Star,
            onSelect: () => void wish(channel, { is_starred: !channel.is_starred }),
          },
          isMember &&
            !channel.is_archived &&
            isAppEnabled('meetings') && {
              label: t('commandMeet', 'Plan a meeting'),
              icon: CalendarPlus,
              onSelect: () => setPlanning(true),
            },
          'line',
          may.canHide && {
            label: t('channel.hide', 'Hide conversation'),
            icon: EyeOff,
            onSelect: () => void hide(channel),
          },
          may.canLeave && { label: t('leave', 'Leave'), icon: LogOut, onSelect: () => void leave(channel) },
          may.canArchive &&
            !channel.is_archived && {
              label:
                channel.type === 'direct'
                  ? t('channel.deleteGroupChat', 'Delete group chat')
                  : t('channel.archiveChannel', 'Archive channel'),
              icon: Archive,
              danger: true,
              onSelect: () => void archive(channel),
            },
        ]}
      />
      {isPlanning && <PlanMeeting channel={channel} people={people} onClose={() => setPlanning(false)} />}
    </>
  )
}
