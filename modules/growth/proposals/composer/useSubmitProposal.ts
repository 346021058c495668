import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProposalPage } from '~/modules/growth/proposals/editor/useProposalPage'
import { proposalFields, type ProposalForm } from '~/modules/growth/proposals/proposals'
import { keepDraft, proposalQueries, sendProposal, type Sending } from '~/modules/growth/proposals/proposalsData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'

/** That it went out takes the place of what was wrong before. */
export const submitToast = 'proposal'

type Wish = { form: ProposalForm; sending?: Omit<Sending, 'id' | 'html'> }

/**
 * Stores what somebody has written, and sends it where they want that. After a failure the draft is there, and the next try
 * sends that one.
 */
export function useSubmitProposal(page: ReturnType<typeof useProposalPage>) {
  const { t } = useTranslation('proposals')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const [id] = useState(() => crypto.randomUUID())
  const refresh = () => {
    for (const name of [...proposalQueries, 'crm-activities']) {
      void queryClient.invalidateQueries({ queryKey: [name] })
    }
  }
  return useMutation({
    mutationFn: async ({ form, sending }: Wish) => {
      await keepDraft(workspaceId, id, proposalFields(form))
      if (sending) await sendProposal({ ...sending, id, html: await page.drawWhole(form, sending.language) })
      return id
    },
    onError: (error, { sending }) =>
      showToast({
        id: submitToast,
        kind: 'error',
        title: sending ? t('notSent', 'It could not be sent') : t('notSaved', 'It could not be saved'),
        text: reasonOf(error),
      }),
    onSettled: refresh,
    meta: { tellsFailure: true },
  })
}
