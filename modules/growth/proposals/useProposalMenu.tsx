import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Link2, PencilLine, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { showToast } from '~/shared/ui/showToast'
import { proposalList, proposalStatus } from './proposals'
import { deleteProposal, proposalQueries, updateProposal, type WholeProposal } from './proposalsData'
import { useCopyProposalLink } from './useCopyProposalLink'
import { useProposalRights } from './useProposalRights'

/** What one does with a proposal, whether it is a draft or with its customer. */
export function useProposalMenu(proposal: WholeProposal) {
  const { t } = useTranslation('proposals')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const { canEdit } = useProposalRights()
  const copyLink = useCopyProposalLink()
  const [asks, setAsks] = useState<'delete' | 'take back'>()
  const refresh = () => {
    for (const name of proposalQueries) void queryClient.invalidateQueries({ queryKey: [name] })
  }
  const remove = useMutation({
    mutationFn: () => deleteProposal(proposal.id),
    onSuccess: () => {
      void navigate(proposalList.href)
      refresh()
    },
    meta: { failureTitle: t('notDeleted', 'The proposal could not be deleted') },
  })
  const takeBack = useMutation({
    mutationFn: () => updateProposal(proposal.id, { status: 'draft' }),
    onSuccess: () => {
      setAsks(undefined)
      refresh()
      showToast({ title: t('takenBack', 'Back among the drafts. The customer’s link is closed') })
    },
    meta: { failureTitle: t('notTakenBack', 'It could not be taken back') },
  })
  const state = proposalStatus(proposal.status)
  // Whoever has declined it waits for no link.
  const onTakeBack = () => (state === 'declined' ? takeBack.mutate() : setAsks('take back'))
  const menu = (
    <MoreMenu
      entries={[
        { label: t('copyLink', 'Copy link'), icon: Link2, onSelect: () => void copyLink(proposal) },
        canEdit &&
          state !== 'draft' &&
          state !== 'signed' && {
            label: t('takeBack', 'Take back to change it'),
            icon: PencilLine,
            onSelect: onTakeBack,
          },
        canEdit && state !== 'signed' && 'line',
        canEdit &&
          state !== 'signed' && {
            label: t('common:delete', 'Delete'),
            icon: Trash2,
            danger: true,
            onSelect: () => setAsks('delete'),
          },
      ]}
    />
  )
  const questions = (
    <>
      {asks === 'delete' && (
        <ConfirmDialog
          title={t('deleteTitle', 'Delete “{{title}}”?', { title: proposal.title })}
          text={t('deleteText', 'It is deleted permanently. A link that was sent stops working.')}
          action={t('common:delete', 'Delete')}
          loading={remove.isPending}
          onConfirm={() => remove.mutate()}
          onClose={() => setAsks(undefined)}
        />
      )}
      {asks === 'take back' && (
        <ConfirmDialog
          title={t('takeBackTitle', 'Take this proposal back?')}
          text={t('takeBackText', 'The customer can no longer open or sign it, until you send it again.')}
          action={t('takeBackAction', 'Take back')}
          loading={takeBack.isPending}
          onConfirm={() => takeBack.mutate()}
          onClose={() => setAsks(undefined)}
        />
      )}
    </>
  )
  return { menu, questions, canTakeBack: canEdit && state !== 'signed', onTakeBack }
}
