import { useMutation, useQueryClient } from '@tanstack/react-query'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { jsonText } from '~/packages/db/jsonObject'
import { showToast } from '~/shared/ui/showToast'
import { buildFollowUpDescription, contactFieldNames, payloadOf, type EaAction } from './assistant'
import { blockSender, decide, eaKeys, undo } from './assistantData'
import { useProposalRefresh } from './useProposalRefresh'
import { useReplyDrafts } from './useReplyDrafts'

/** When a review that has just begun shows among the runs. */
const afterStart = [500, 1500, 3000]

/** Everything that can be done with the assistant of a mailbox and its proposals. */
export function useMailEa(mailboxId: string) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const refresh = useProposalRefresh()
  const replies = useReplyDrafts(mailboxId)
  const failed = t('ea.notDone', 'This could not be done')
  /** Some of many could not be applied: they stay, and the first says why. */
  const tellProblems = async (answers: { problem: string | null }[]) => {
    const problems = answers.flatMap(({ problem }) => problem ?? [])
    const [first] = problems
    if (!first) return
    const title = t('ea.someFailed', {
      defaultValue_one: 'One proposal could not be changed',
      defaultValue_other: '{{count}} proposals could not be changed',
      count: problems.length,
    })
    showToast({ kind: 'error', title, text: await translateRefusal(first) })
  }

  const run = useMutation({
    mutationFn: async ({ limit, full }: { limit?: number; full?: boolean } = {}) => {
      if (!mailboxId) throw new Error('No mailbox selected')
      return callFunction('mail-ea', { action: 'run', mailbox_id: mailboxId, limit, full })
    },
    onSuccess: (answer) => {
      void refresh()
      if (answer.skipped) return showToast({ kind: 'info', title: t('ea.nothingNew', 'Nothing new to review') })
      for (const wait of afterStart) {
        setTimeout(() => void queryClient.invalidateQueries({ queryKey: [eaKeys.runs, mailboxId] }), wait)
      }
      return showToast({
        kind: 'info',
        title: t('ea.processingStarted', 'Reviewing your inbox…'),
        text: t('ea.processingStartedDesc', "Keep working — we'll let you know when it's ready to review."),
      })
    },
    meta: { failureTitle: t('ea.notReviewed', 'Your inbox could not be reviewed') },
  })

  const setDecision = useMutation({
    mutationFn: ({ actions, isApproved }: { actions: EaAction[]; isApproved: boolean }) =>
      decide(
        actions.map(({ id }) => id),
        isApproved,
      ),
    onSuccess: tellProblems,
    onSettled: refresh,
    meta: { failureTitle: failed },
  })

  const takeBack = useMutation({
    mutationFn: (actions: EaAction[]) => undo(actions.map(({ id }) => id)),
    onSuccess: (answers) => {
      const names = contactFieldNames(t)
      const kept = answers.flatMap(({ kept_fields }) => kept_fields ?? []).map((field) => names[field] ?? field)
      if (kept.length > 0) {
        showToast({
          kind: 'info',
          title: t('ea.kept', 'Somebody has changed this since, so it stays: {{fields}}', { fields: kept.join(', ') }),
        })
      }
      return tellProblems(answers)
    },
    onSettled: refresh,
    meta: { failureTitle: t('notUndone', 'This could not be undone') },
  })

  const block = useMutation({
    mutationFn: ({ id }: EaAction) => blockSender(id),
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: ['mail-rules'] })
      showToast({ title: t('ea.blocked', 'Sender blocked. Their next email goes to spam') })
    },
    onSettled: refresh,
    meta: { failureTitle: t('ea.notBlocked', 'The sender could not be blocked') },
  })

  const followUp = useMutation({
    mutationFn: async ({ action, ...place }: { action: EaAction; assignee?: string; projectId?: string }) => {
      const subject = jsonText(payloadOf(action).subject)
      const title = place.projectId
        ? subject || t('ea.taskTitle', 'Email follow-up')
        : subject
          ? t('ea.followUpOn', 'Follow up: {{subject}}', { subject })
          : t('ea.followUp', 'Follow up on email')
      const asked = {
        p_id: action.id,
        p_title: title,
        p_description: buildFollowUpDescription(action, t),
        p_assigned_to: place.assignee,
        p_project_id: place.projectId,
      }
      await backendClient.rpc('follow_up_mail_proposal', asked).throwOnError()
    },
    onSuccess: () => showToast({ title: t('ea.taskMade', 'Task created') }),
    onSettled: refresh,
    meta: { failureTitle: t('common:tasks.notCreated', 'The task could not be created') },
  })

  return {
    ...replies,
    run,
    approve: (actions: EaAction[]) => setDecision.mutateAsync({ actions, isApproved: true }),
    reject: (action: EaAction) => setDecision.mutateAsync({ actions: [action], isApproved: false }),
    undo: takeBack,
    blockSender: block,
    createCrmFollowUp: (action: EaAction, assignee: string) => followUp.mutateAsync({ action, assignee }),
    createTaskFollowUp: (action: EaAction, projectId: string) => followUp.mutateAsync({ action, projectId }),
  }
}

export type MailEa = ReturnType<typeof useMailEa>
