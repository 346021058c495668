/*
 * Gathers everything that waits for a person into one list of tasks of the same shape. Nine
 * queries feed it, two of them by way of useOwnPolicies, and the tasks are built once all have
 * data. The order is fixed by kind: details, signings, swaps, inspections, actions, courses,
 * policies. Failures and the way to retry are reported separately, so a screen can offer them
 * while the list is still undefined.
 */
import { useQuery } from '@tanstack/react-query'
import {
  ArrowLeftRight,
  ClipboardCheck,
  GraduationCap,
  PenLine,
  ScrollText,
  UserRoundCheck,
  Wrench,
  type LucideIcon,
} from 'lucide-react'
import { mySigningsQuery } from '~/modules/legal/services/signing/mySigningsQuery'
import { useOpenSigning } from '~/modules/legal/services/signing/useOpenSigning'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { writeDay } from '~/shared/ui/days'
import type { Tone } from '~/shared/ui/tones'
import { waitingLeaveQuery } from '~/modules/people/services/ownLeave'
import { ownRecordQuery } from '~/modules/people/services/ownRecord'
import { ownSwapsQuery, waitingActionsQuery, waitingCoursesQuery, waitingInspectionsQuery } from './ownRecord'
import { useOwnPolicies } from './useOwnPolicies'

export type OwnTask = {
  id: string
  icon: LucideIcon
  tone: Tone
  title: string
  text: string
  /** Where it is done, or what opens it. */
  href?: string
  /**
   * Set for signings alone; the other tasks carry an href.
   */
  open?: () => void
}

type OwnTasks = {
  /**
   * Undefined means not known yet, while an empty list means that nothing waits.
   */
  tasks: OwnTask[] | undefined
  /** Leave waits for their answer, which has a card of its own. */
  isAsked: boolean
  /**
   * Whether the person has an employee record here: undefined while loading, false when the answer
   * is empty.
   */
  hasRecord: boolean | undefined
  hasFailed: boolean
  retry: () => void
}

/** What waits for the person in My HR. All of it is asked for at once; undefined until everything is known. */
export function useOwnTasks(): OwnTasks {
  const { t, i18n } = useTranslation('myHr')
  const userId = useUserId()
  const { queries, policies } = useOwnPolicies()
  const signings = useQuery(mySigningsQuery(userId))
  const workspaceId = useWorkspaceId()
  const record = useQuery(ownRecordQuery(workspaceId, userId))
  const inspections = useQuery(waitingInspectionsQuery(workspaceId, userId))
  const actions = useQuery(waitingActionsQuery(workspaceId, userId))
  const courses = useQuery(waitingCoursesQuery(workspaceId, userId))
  const swaps = useQuery(ownSwapsQuery(workspaceId))
  const leave = useQuery(waitingLeaveQuery(workspaceId, userId ?? ''))
  // A query added to this hook belongs in this list too, or its failure would go unnoticed and
  // retry would pass it by.
  const all = [signings, record, inspections, actions, courses, swaps, leave, queries.policies, queries.own]
  const state = {
    isAsked: Boolean(leave.data?.length),
    hasFailed: all.some(({ isError }) => isError),
    // Asks again for the failed queries alone and leaves the others as they are.
    retry: () => all.filter(({ isError }) => isError).forEach((query) => void query.refetch()),
  }
  const { open } = useOpenSigning()
  const me = record.data?.[0]
  const hasRecord = record.data && Boolean(me)
  // The record is tested by its data, not by me: a person without a record still gets signings,
  // swaps and the other tasks.
  if (!record.data || !signings.data || !inspections.data || !actions.data || !courses.data || !policies)
    return { ...state, tasks: undefined, hasRecord }
  // Leave makes no task, yet it is waited for, since isAsked reads false until its answer is
  // there.
  if (!swaps.data || !leave.data) return { ...state, tasks: undefined, hasRecord }
  // The slice keeps the day of a longer timestamp: “2030-05-03T08:00:00Z” becomes “2030-05-03”
  // before it is written out. Without a day, the other text is used.
  const until = (day: string | null, otherwise: string) =>
    day ? t('task.until', 'Due {{day}}', { day: writeDay(day.slice(0, 10), i18n.language) }) : otherwise
  // The two times are not compared; any completion ends the task. For a later request to show up
  // here, the completion has to be empty again.
  const isToCheck = me?.profile_update_requested_at && !me.profile_update_completed_at
  return {
    ...state,
    hasRecord,
    tasks: [
      ...(isToCheck
        ? [
            {
              id: 'details',
              icon: UserRoundCheck,
              tone: 'amber' as const,
              title: t('task.details', 'Are your details still right?'),
              text: t('task.detailsText', 'HR asks you to check them'),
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
        // Signings are opened by the signer's id, which also serves as the id of the task.
        open: () => open(signer_id),
      })),
      ...swaps.data.map(({ id, date, shift, asker, taker }) => ({
        id,
        icon: ArrowLeftRight,
        tone: 'amber' as const,
        title: taker
          ? t('task.decideSwap', 'May {{taker}} take over a shift from {{name}}?', { taker, name: asker })
          : t('task.takeShift', 'Can you take over a shift from {{name}}?', { name: asker }),
        text: t('task.shiftOn', '{{shift}}, {{day}}', { shift, day: writeDay(date, i18n.language) }),
        href: `/hr/roster?week=${date}`,
      })),
      ...inspections.data.map(({ id, title }) => ({
        id,
        icon: ClipboardCheck,
        tone: 'amber' as const,
        title: t('task.inspect', 'Inspect “{{name}}”', { name: title }),
        text: t('task.inspectText', 'An inspection is open'),
        href: `/ops/member/plotvex/inspect/${id}`,
      })),
      ...actions.data.map(({ id, title, due_date }) => ({
        id,
        icon: Wrench,
        tone: 'orange' as const,
        title: t('task.action', 'Put right: {{name}}', { name: title }),
        text: until(due_date, t('task.actionText', 'From site safety')),
        href: '/ops/member/plotvex',
      })),
      ...courses.data.map(({ id, course, due_date }) => ({
        id,
        icon: GraduationCap,
        tone: 'teal' as const,
        title: t('task.course', 'Take “{{name}}”', { name: course.name }),
        text: until(due_date, t('task.courseText', 'A course')),
        href: '/ops/member/plotvex',
      })),
      ...(hasRecord ? policies : [])
        .filter(({ waits }) => waits)
        .map(({ id, title, given }) => ({
          id,
          icon: ScrollText,
          tone: given?.status === 'overdue' ? ('red' as const) : ('purple' as const),
          title: t('task.policy', 'Read and accept “{{name}}”', { name: title }),
          text: until(given?.due_date ?? null, t('task.policyText', 'A policy of the company')),
          href: `/ops/member/documents?policy=${id}`,
        })),
    ],
  }
}
