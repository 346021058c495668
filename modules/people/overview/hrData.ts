/*
 * Holds the two queries behind the HR overview, both bound to one workspace: the current staff,
 * and the approved leave that covers a given day. Sorting by id last settles equal dates, so the
 * rows keep one fixed order.
 */
import { backendClient } from '~/packages/db/backendClient'
import { allRowsQuery } from '~/packages/db/backendQuery'
import type { AnswerOf } from '~/packages/db/answerOf'

/** Who works here now or is to begin, for the figures and the newest. */
export const activeStaffQuery = (workspaceId: string) =>
  allRowsQuery(['employees', workspaceId, 'active'], () =>
    backendClient
      .from('employees')
      .select('id, user_id, legal_name, avatar_url, job_title, department, start_date, entity_id')
      .eq('workspace_id', workspaceId)
      .in('employment_status', ['active', 'onboarding', 'on_leave'])
      .order('start_date', { ascending: false, nullsFirst: false })
      .order('id'),
  )

/**
 * Both ends count, so leave from Monday to Wednesday still covers Wednesday. The day is part of
 * the key, so a new day gets an answer of its own.
 */
export const awayQuery = (workspaceId: string, day: string) =>
  allRowsQuery(['leave-requests', workspaceId, 'away', day], () =>
    backendClient
      .from('leave_requests')
      .select('id, user_id, employee_id, leave_type, end_date')
      .eq('workspace_id', workspaceId)
      .eq('status', 'approved')
      .neq('leave_type', 'wfh')
      .lte('start_date', day)
      .gte('end_date', day)
      .order('end_date')
      .order('id'),
  )
export type Away = AnswerOf<typeof awayQuery>[number]
