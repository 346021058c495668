import { telephoneCall } from '~/shared/recording/telephoneCall'
import type { Translate } from '~/packages/core/translations'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { currentCall } from './callState'

/** One person is in one call at a time. True if there is none, or once they agree to leave it for another. */
export async function askToLeaveCall(t: Translate, nextCode?: string): Promise<boolean> {
  const telephone = telephoneCall()
  if (telephone) {
    const isLeft = await askToConfirm({
      title: t('meeting:huddle.hangUp', 'End the call with {{name}}?', { name: telephone.name }),
      text: t('meeting:huddle.oneCall', 'You can be in one call at a time.'),
      action: t('meeting:huddle.hangUpAndJoin', 'Hang up and join'),
      danger: false,
    })
    if (isLeft) await telephone.hangUp()
    return isLeft
  }
  const { phase, title, code } = currentCall()
  if ((phase !== 'inside' && phase !== 'waiting') || code === nextCode) return true
  return askToConfirm({
    title: t('meeting:huddle.leaveOther', 'Leave “{{title}}”?', { title }),
    text: t('meeting:huddle.oneCall', 'You can be in one call at a time.'),
    action: t('meeting:huddle.leaveAndJoin', 'Leave and join'),
    danger: false,
  })
}
