import { useQuery } from '@tanstack/react-query'
import { ClipboardCheck, PenLine, ScrollText, UserRoundCheck, type LucideIcon } from 'lucide-react'
import { mySigningsQuery } from '~/modules/legal/services/signing/mySigningsQuery'
import { useOpenSigning } from '~/modules/legal/services/signing/useOpenSigning'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { writeDay } from '~/shared/ui/days'
import type { Tone } from '~/shared/ui/tones'
import { ownRecordQuery, waitingInspectionsQuery } from './ownRecord'
import { useOwnPolicies } from './useOwnPolicies'

export type OwnTask = {
  id: string
  icon: LucideIcon
  tone: Tone
  title: string
  text: string
  /** Where it is done, or what opens it. */
  href?: string
  open?: () => void
}

/** What waits for the person in My HR. All of it is asked for at once; undefined until everything is known. */
export function useOwnTasks(): { tasks: OwnTask[] | undefined; hasRecord: boolean | undefined } {
  const { t, i18n } = useTranslation('myHr')
  const userId = useUserId()
  const { policies } = useOwnPolicies()
  const signings = useQuery(mySigningsQuery(userId))
  const workspaceId = useWorkspaceId()
  const record = useQuery(ownRecordQuery(workspaceId, userId))
  const inspections = useQuery(waitingInspectionsQuery(workspaceId, userId))
  const { open } = useOpenSigning()
  const me = record.data?.[0]
  const hasRecord = record.data && Boolean(me)
  if (!record.data || !signings.data || !inspections.data || !policies) return { tasks: undefined, hasRecord }
  const isAsked = me?.profile_update_requested_at && !me.profile_update_completed_at
  return {
    hasRecord,
    tasks: [
      ...(isAsked
        ? [
            {
              id: 'details',
              icon: UserRoundCheck,
              tone: 'amber' as const,
              title: t('task.details', 'Are your details still right?'),
              text: t('task.detailsText', 'HR asks you to look them through'),
              href: '/ops/member/profile',
            },
          ]
        : []),
      ...signings.data.map(({ signer_id, name, sender }) => ({
        id: signer_id,
        icon: PenLine,
        tone: 'blue' as const,
        title: t('task.sign', 'Sign “{{name}}”', { name }),
        text: sender ?? '',
        open: () => open(signer_id),
      })),
      ...inspections.data.map(({ id, title }) => ({
        id,
        icon: ClipboardCheck,
        tone: 'amber' as const,
        title: t('task.inspect', 'Inspect “{{name}}”', { name: title }),
        text: t('task.inspectText', 'An inspection is open'),
        href: `/ops/member/plotvex/inspect/${id}`,
      })),
      ...(hasRecord ? policies : [])
        .filter(({ waits }) => waits)
        .map(({ id, title, given }) => ({
          id,
          icon: ScrollText,
          tone: given?.status === 'overdue' ? ('red' as const) : ('purple' as const),
          title: t('task.policy', 'Read and accept “{{name}}”', { name: title }),
          text: given?.due_date
            ? t('task.until', 'Until {{day}}', { day: writeDay(given.due_date.slice(0, 10), i18n.language) })
            : t('task.policyText', 'A policy of the company'),
          href: `/ops/member/documents?policy=${id}`,
        })),
    ],
  }
}
