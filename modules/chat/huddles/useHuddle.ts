import { useQuery } from '@tanstack/react-query'
import { useCall } from '~/modules/meetings/services/call/callState'
import { askToLeaveCall } from '~/modules/meetings/services/call/askToLeaveCall'
import { joinHuddle } from '~/modules/meetings/services/call/joinHuddle'
import { howToAllow } from '~/modules/meetings/services/devices/deviceWords'
import { readMediaDevicePreferences } from '~/modules/meetings/services/media/mediaDevicePreferences'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showFailure } from '~/shared/notices/showFailure'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import type { ChatChannel } from '~/modules/chat/channels/channel'
import { changeChatDock } from '~/modules/chat/dock/chatDockStore'
import { huddlesQuery } from './huddlesData'

/** So many people would hear of a huddle that one only wanted with a few. */
const large = 30

let entering: Promise<void> | undefined

type Channel = Pick<ChatChannel, 'id' | 'member_count'>

/** The huddle of a conversation: who talks there, whether one is among them, and the way in. */
export function useHuddle(channel: Channel, title: string) {
  const { t } = useTranslation('meeting')
  const userId = useUserId()
  const { isAppEnabled } = useModuleAccess()
  const { data } = useQuery(huddlesQuery(useWorkspaceId()))
  const present = data?.find(({ channelId }) => channelId === channel.id)?.people ?? []
  // The news that one has left oneself takes a moment.
  const people = present.filter((id) => id !== userId)
  const isInside = useCall((call) => call.phase === 'inside' && call.channelId === channel.id)
  const isJoining = useCall((call) => call.phase === 'joining' && call.channelId === channel.id)

  async function mayBegin(): Promise<boolean> {
    if (!(await askToLeaveCall(t))) return false
    if (people.length > 0 || channel.member_count < large || !readMediaDevicePreferences().warnLargeChannel) return true
    return askToConfirm({
      title: t('huddle.startLarge', 'Start a huddle in {{title}}?', { title }),
      text: t('huddle.largeText', '{{count}} people see it there and can join.', { count: channel.member_count }),
      action: t('huddle.start', 'Start a huddle'),
      danger: false,
    })
  }

  async function enterHuddle(): Promise<void> {
    if (!(await mayBegin())) return
    const enter = (isMoving: boolean) =>
      joinHuddle({
        channelId: channel.id,
        userId,
        title,
        isMoving,
        onSilent: () =>
          showToast({
            kind: 'error',
            title: t('noMicrophone', 'The microphone could not be turned on'),
            text: howToAllow(t),
          }),
        onLeft: () =>
          showToast({ title: t('huddle.leftAlone', 'You left the huddle, because everybody else had gone') }),
      })
    try {
      // On other pages the dock goes on with it.
      changeChatDock({ place: { channelId: channel.id } })
      if ((await enter(false)) === 'joined') return
      const question = {
        title: t('huddle.moveHere', 'Go on in this window?'),
        text: t('huddle.isElsewhere', 'You are in this huddle already, in another window.'),
        action: t('moveHere', 'Move here'),
        danger: false,
      }
      if (await askToConfirm(question)) await enter(true)
    } catch (error) {
      showFailure(error, t('huddle.failed', 'The huddle could not be joined'))
    }
  }
  // Two clicks are one wish.
  const join = () =>
    (entering ??= enterHuddle().finally(() => {
      entering = undefined
    }))
  return { people, isInside, isJoining, join, isOffered: isAppEnabled('meetings') }
}
