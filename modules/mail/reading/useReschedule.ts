/*
 * Changes when a scheduled email goes out, or calls it off, and tells the user which of three
 * outcomes came about. The time passed to the mutation decides between the two, both in the
 * request and in the message shown after it.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { refreshMail } from '~/modules/mail/services/mailQueries'
import { writeMail } from '~/shared/mail/writeMail'
import { showToast } from '~/shared/ui/showToast'
import { writeMoment } from '~/shared/ui/times'
import { rescheduleMail } from './mailData'
import { useMailPlace } from './useMailPlace'

/** Sends a mail at another time, or without one makes it a draft again. */
export function useReschedule(id: string) {
  const { t, i18n } = useTranslation('comms')
  const queryClient = useQueryClient()
  const { go } = useMailPlace()
  return useMutation({
    mutationFn: (at?: Date) => rescheduleMail(id, at),
    meta: { failureTitle: t('notRescheduled', 'The time could not be changed') },
    // A false result is no error: the request went through but changed nothing, so it is told as
    // information and the open message stays.
    onSuccess: (isChanged, at) => {
      if (!isChanged) showToast({ kind: 'info', title: t('sentMeanwhile', 'This email has gone out by now') })
      else if (at) showToast({ title: t('rescheduled', 'Goes out {{time}}', { time: writeMoment(at, i18n.language) }) })
      else {
        // The email is a draft now, so its view closes and the toast offers to open it in the
        // writer instead.
        go({ message: undefined }, true)
        showToast({
          title: t('calledOff', 'Called off. The email is a draft again'),
          action: { label: t('common:open', 'Open'), onClick: () => writeMail({ draftId: id }) },
        })
      }
    },
    // This runs after a failure, too, so the lists show what is really stored.
    onSettled: () => refreshMail(queryClient),
  })
}
