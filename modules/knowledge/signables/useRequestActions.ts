/*
 * Builds the menu for one request and runs what is picked in it. menuOf picks entries by the
 * request's status, and each entry hands the whole request to a mutation, so the names for the
 * toast travel along with the id. The mutations call useSignables, which reads the lists anew
 * before its promise settles, so the toast comes after that.
 */
import { useMutation } from '@tanstack/react-query'
import { BellRing, Send, Undo2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { showToast } from '~/shared/ui/showToast'
import { isPending } from './signables'
import { useSignables } from './useSignables'

type Asked = { id: string; status: string; recipient_name: string; document_name: string }

/** What can be done with a document that nobody has answered yet. */
export function useRequestActions() {
  const { t } = useTranslation('signables')
  const { sendRequest, remindRequest, recallRequest } = useSignables()
  const send = useMutation({
    mutationFn: ({ id }: Asked) => sendRequest(id),
    onSuccess: (_, { recipient_name: name }) => showToast({ title: t('sentToOne', 'Sent to {{name}}', { name }) }),
    meta: { failureTitle: t('notSentToOne', 'The document could not be sent') },
  })
  const remind = useMutation({
    mutationFn: ({ id }: Asked) => remindRequest(id),
    onSuccess: (_, { recipient_name: name }) => showToast({ title: t('reminded', '{{name}} was reminded', { name }) }),
    meta: { failureTitle: t('notReminded', 'The reminder could not be sent') },
  })
  const recall = useMutation({
    // The question is part of the mutation, so recall counts as pending while it is open. A "no"
    // is no error: the mutation succeeds with false, nothing is recalled and onSuccess stays
    // silent.
    mutationFn: async ({ id, recipient_name: name, document_name: document }: Asked) => {
      const isSure = await askToConfirm({
        title: t('recallTitle', 'Recall “{{document}}”?', { document }),
        text: t('recallText', '{{name}} can’t open it any more, and it is removed from the list.', { name }),
        action: t('recall', 'Recall'),
        danger: true,
      })
      if (isSure) await recallRequest(id)
      return isSure
    },
    onSuccess: (isDone) => isDone && showToast({ title: t('recalled', 'Recalled') }),
    meta: { failureTitle: t('notRecalled', 'The document could not be recalled') },
  })
  // A draft gets Send and Recall, a pending request Remind and Recall. In any other status all
  // three places hold false, which MenuEntry has to allow.
  const menuOf = (request: Asked): MenuEntry[] => {
    const isDraft = request.status === 'draft'
    return [
      isDraft && { label: t('send', 'Send'), icon: Send, onSelect: () => send.mutate(request) },
      isPending(request) && { label: t('remind', 'Remind'), icon: BellRing, onSelect: () => remind.mutate(request) },
      (isDraft || isPending(request)) && {
        label: t('recall', 'Recall'),
        icon: Undo2,
        danger: true,
        onSelect: () => recall.mutate(request),
      },
    ]
  }
  // recall is left out here, so callers reach it only through menuOf.
  return { menuOf, send, remind }
}
