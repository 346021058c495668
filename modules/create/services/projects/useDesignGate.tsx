import { useQuery } from '@tanstack/react-query'
import { type ReactNode, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { HandingOut } from '~/shared/drawing/permissions/templateGate'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { approvedActsQuery } from '~/shared/flow/approvals/approvedActs'
import { useApprovedAct } from '~/shared/flow/approvals/useApprovedAct'
import { showToast } from '~/shared/ui/showToast'
import { tellSharingDenied } from './tellSharingDenied'

type Handed = { id: string; name: string; thumbnail_url?: string | null }
export type Gate = { gate: boolean; requiresApproval: boolean }

export type Act = Exclude<HandingOut, 'export'>

/** Which of these acts with a design still wait for a yes, to be told beside them. */
export function useMissingApprovals(designId: string, needed: Partial<Record<Act, boolean>>): (act: Act) => boolean {
  const acts = (Object.keys(needed) as Act[]).filter((act) => needed[act])
  const { data: approved } = useQuery(
    approvedActsQuery(
      designId,
      acts.map((act) => `design_${act}`),
    ),
  )
  return (act) => acts.includes(act) && approved !== undefined && !approved.includes(`design_${act}`)
}

/** Holds what people do with a whole design to its template: at once, after somebody has agreed, or not at all. */
export function useDesignGate(): {
  attempt: (action: Act, design: Handed, rule: Gate, act: () => void) => void
  /** What is being asked of the person. */
  dialog: ReactNode
} {
  const { t } = useTranslation('templates')
  const workspaceId = useWorkspaceId()
  const approved = useApprovedAct()
  const again = useRef<() => void>(undefined)
  return {
    attempt(action, design, { gate, requiresApproval }, act) {
      if (!gate) {
        if (action === 'share') return tellSharingDenied()
        const title =
          action === 'print'
            ? t('noPrinting', 'The template does not allow printing')
            : action === 'duplicate'
              ? t('noCopies', 'The template does not allow copies')
              : t('noDownload', 'Cannot export — the template does not allow it')
        return showToast({ kind: 'error', title })
      }
      if (!requiresApproval) return act()
      const { id, name, thumbnail_url } = design
      const ask = () =>
        void approved.attempt({
          kind: `design_${action}`,
          entityId: id,
          workspaceId,
          name,
          app: 'create',
          facts: { project_name: name, ...(thumbnail_url && { thumbnail_url }) },
          act,
          onPending: (view) =>
            showToast({
              kind: 'info',
              title: t(
                'approvalPending',
                "Your approval request is pending. You'll be notified when a reviewer responds.",
              ),
              action: { label: t('viewRequest', 'View request'), onClick: view },
            }),
          onFailed: (text) =>
            showToast({
              kind: 'error',
              title: t('notChecked', 'Approval could not be verified — please request again'),
              text,
              action: { label: t('common:tryAgain', 'Try again'), onClick: () => again.current?.() },
            }),
        })
      again.current = ask
      return ask()
    },
    dialog: approved.dialog,
  }
}
