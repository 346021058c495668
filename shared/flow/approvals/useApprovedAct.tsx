import { type ReactNode, Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { verifyWorkflowApproval } from '~/shared/flow/triggers/verifyWorkflowApproval'
import { type ApprovalWish, readApprovalByEntity } from './approvalByEntity'
import { isOpenApproval } from './approvals'

const PendingApprovalDialog = lazyPart(() =>
  import('./PendingApprovalDialog').then((file) => file.PendingApprovalDialog),
)
const RequestApprovalDialog = lazyPart(() =>
  import('./RequestApprovalDialog').then((file) => file.RequestApprovalDialog),
)

export type GuardedAct = Omit<ApprovalWish, 'userId' | 'message'> & {
  act: () => void
  /** The answer could not be read, or does not stand, perhaps for a reason that people understand. */
  onFailed: (reason?: string) => void
  /** Tells that it was asked for already, with a way to the request. Without it the request opens at once. */
  onPending?: (view: () => void) => void
}

type Question = { asked: GuardedAct; pendingId?: string }

/** Does what needs a yes as soon as there is one; else it asks for it, or shows that it was asked for. */
export function useApprovedAct(): { attempt: (asked: GuardedAct) => Promise<void>; dialog: ReactNode } {
  const [question, setQuestion] = useState<Question>()
  const close = () => setQuestion(undefined)

  async function attempt(asked: GuardedAct): Promise<void> {
    const { kind, entityId, workspaceId, act, onFailed, onPending } = asked
    try {
      const { status, approvalId } = await readApprovalByEntity(kind, entityId, workspaceId)
      if (status !== 'approved' || !approvalId) {
        const pendingId = approvalId && isOpenApproval(status) ? approvalId : undefined
        const ask = () => setQuestion({ asked, pendingId })
        return pendingId && onPending ? onPending(ask) : ask()
      }
      const { verified, reason } = await verifyWorkflowApproval(approvalId, 'approved', kind, entityId)
      return verified ? act() : onFailed(reason)
    } catch (error) {
      console.warn('The approval could not be read:', error)
      return onFailed()
    }
  }

  if (!question) return { attempt, dialog: null }
  const { asked, pendingId } = question
  const { act, onFailed: _, workspaceId: __, onPending: ___, ...wish } = asked
  const goOn = () => {
    close()
    act()
  }
  return {
    attempt,
    dialog: (
      <Suspense>
        {pendingId ? (
          <PendingApprovalDialog approvalId={pendingId} onClose={close} onApproved={goOn} />
        ) : (
          <RequestApprovalDialog {...wish} onClose={close} />
        )}
      </Suspense>
    ),
  }
}
