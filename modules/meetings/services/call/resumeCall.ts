import { captureCamera, captureMicrophone } from '~/modules/meetings/services/media/captureDevices'
import { translations } from '~/packages/core/translations'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { showToast } from '~/shared/ui/showToast'
import { currentCall } from './callState'
import { accompanyHuddle } from './joinHuddle'
import { forgetReturn, type LeftCall } from './returnToCall'
import { callActions, forgetCall, type OwnMedia, sit } from './runningCall'

/** Goes on with a call after the page was reloaded, in the same seat and with what was on. Where the seat is gone the door opens. */
export async function resumeCall({ seat, media, order, startedAt, ...about }: LeftCall): Promise<void> {
  const takeMedia = async (): Promise<OwnMedia> => {
    const { hasMicrophone, hasCamera, isMuted } = media
    const audio = hasMicrophone ? await captureMicrophone().catch(() => undefined) : undefined
    if (audio) audio.enabled = !isMuted
    return { audio, video: hasCamera ? await captureCamera().catch(() => undefined) : undefined, isMuted }
  }
  await sit(seat, { ...about, takeMedia })
  if (currentCall().phase !== 'inside') return forgetCall()
  forgetReturn()
  callActions.goOn({ order, startedAt })
  const userId = getOmnarSession()?.user_id
  if (about.channelId && userId)
    accompanyHuddle(userId, () =>
      showToast({
        title: translations.t('meeting:huddle.leftAlone', 'You left the huddle, because everybody else had gone'),
      }),
    )
}
