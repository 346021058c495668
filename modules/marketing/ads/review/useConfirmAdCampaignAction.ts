/*
 * Sends the confirmation of a waiting change and tells the person how it ended. A call that
 * succeeds can still mean that nothing was changed, so the answer is sorted in the success
 * handler, and the ad data is refreshed in each case.
 */
import { useMutation } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import { useAdRefresh, useToldRefusals } from '~/modules/marketing/ads/useAdChanges'

/** Confirms one waiting change. It happens once, however many confirm it. */
export function useConfirmAdCampaignAction() {
  const { t } = useTranslation('ads')
  const userId = useUserId()
  const refresh = useAdRefresh()
  const tellRefusals = useToldRefusals()
  return useMutation({
    mutationFn: (actionId: string) =>
      callFunction('ad-campaign-actions', { action: 'confirm_action', actionId, userId }),
    // The order matters: 'taken' and 'moved' are told as information, then a result without
    // success goes to the shared refusal messages. Whatever is left counts as made, including an
    // answer that has no result.
    onSuccess: ({ state, result }) => {
      if (state === 'taken') {
        showToast({ kind: 'info', title: t('takenAlready', 'Somebody has confirmed this change already') })
      } else if (state === 'moved') {
        showToast({
          kind: 'info',
          title: t('moved', 'The budget has changed meanwhile'),
          text: t('movedText', 'Look at the new amounts and confirm again.'),
        })
      } else if (result && !result.success) void tellRefusals([result])
      else showToast({ title: t('confirmed', 'Change made') })
    },
    onSettled: refresh,
    meta: { failureTitle: t('notConfirmedAll', 'The change was not made') },
  })
}
