import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import type { Message } from '~/modules/mail/services/conversation'
import type { ShownFrom } from './mailBody'
import { keepPictureSenders, pictureSendersQuery } from './mailData'

/** Whether pictures of others are shown, on the screen and on paper: fetching them tells the sender. */
export function useMailPictures(message: Message) {
  const { t } = useTranslation('comms')
  const userId = useUserId()
  const queryClient = useQueryClient()
  const sender = message.from_address?.toLowerCase() ?? ''
  const { data: senders = [] } = useQuery(pictureSendersQuery(userId))
  const [isWanted, setWanted] = useState(false)
  const { mutate: showAlways } = useMutation({
    mutationFn: () => keepPictureSenders(userId, [...new Set([...senders, sender])]),
    meta: { failureTitle: t('sendersNotSaved', 'This could not be remembered') },
    onMutate: () => setWanted(true),
    onSettled: () => queryClient.invalidateQueries(pictureSendersQuery(userId)),
  })
  const isTrusted = isWanted || senders.includes(sender)
  // In one's own mail others may be quoted, whose pictures tell them the same.
  const areShown: ShownFrom = !isTrusted && message.is_outbound ? 'own' : isTrusted
  return {
    areShown,
    show: () => setWanted(true),
    showAlways: () => showAlways(),
  }
}

export type ShownPictures = ReturnType<typeof useMailPictures>
