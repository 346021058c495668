import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

export const policiesQuery = (workspaceId: string) =>
  backendQuery(['compliance-policies', workspaceId], () =>
    backendClient.from('compliance_policies').select().eq('workspace_id', workspaceId).order('title'),
  )
export type Policy = AnswerOf<typeof policiesQuery>[number]

export const versionsQuery = (policyId: string) =>
  backendQuery(['policy-versions', policyId], () =>
    backendClient
      .from('policy_versions')
      .select()
      .eq('policy_id', policyId)
      .order('version_number', { ascending: false }),
  )
export type PolicyVersion = AnswerOf<typeof versionsQuery>[number]

export const acknowledgmentsQuery = (workspaceId: string) =>
  backendQuery(['policy-acknowledgments', workspaceId], () =>
    backendClient
      .from('policy_acknowledgments')
      .select('id, policy_id, status, version, due_date, acknowledged_at, employee:employees(id, legal_name)')
      .eq('workspace_id', workspaceId),
  )
export type Acknowledgment = AnswerOf<typeof acknowledgmentsQuery>[number]
