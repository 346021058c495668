/*
 * Holds the queries for policies, their versions and their acknowledgments, and derives the row
 * types from the answers, so a changed selection changes the types with it. The first part of each
 * key is the name under which feature.tsx lists the table.
 */
import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { backendQuery } from '~/packages/db/backendQuery'

export const policiesQuery = (workspaceId: string) =>
  backendQuery(['compliance-policies', workspaceId], () =>
    backendClient.from('compliance_policies').select().eq('workspace_id', workspaceId).order('title'),
  )
export type Policy = AnswerOf<typeof policiesQuery>[number]

/**
 * Newest first: with three versions kept, the list runs 3, 2, 1.
 */
export const versionsQuery = (policyId: string) =>
  backendQuery(['policy-versions', policyId], () =>
    backendClient
      .from('policy_versions')
      .select()
      .eq('policy_id', policyId)
      .order('version_number', { ascending: false }),
  )
export type PolicyVersion = AnswerOf<typeof versionsQuery>[number]

/** Who was given which policy. Of those who have left only what they accepted is of interest. */
export const acknowledgmentsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['policy-acknowledgments', workspaceId],
    queryFn: async () => {
      const given = await fetchAllRows(() =>
        backendClient
          .from('policy_acknowledgments')
          .select(
            'id, policy_id, status, version, due_date, acknowledged_at, employee:employees(id, legal_name, employment_status)',
          )
          .eq('workspace_id', workspaceId)
          .order('id'),
      )
      // Runs after reading, on the complete list. An accepted row stays whatever became of the
      // employee; a pending or overdue one drops out once the employee is terminated.
      return given.filter(
        ({ status, employee }) => status === 'acknowledged' || employee.employment_status !== 'terminated',
      )
    },
    enabled: workspaceId !== '',
  })
export type Acknowledgment = AnswerOf<typeof acknowledgmentsQuery>[number]
