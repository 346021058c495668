import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { allRowsQuery, backendQuery } from '~/packages/db/backendQuery'

export const leavePoliciesQuery = (workspaceId: string) =>
  backendQuery(['leave-policies', workspaceId], () =>
    backendClient.from('leave_policies').select().eq('workspace_id', workspaceId).order('created_at').order('name'),
  )

export const holidaysQuery = (workspaceId: string) =>
  allRowsQuery(['public-holidays', workspaceId], () =>
    backendClient
      .from('public_holidays')
      .select('id, country_code, holiday_date, name')
      .eq('workspace_id', workspaceId)
      .order('holiday_date')
      .order('id'),
  )

export const bandsQuery = (workspaceId: string) =>
  backendQuery(['compensation-bands', workspaceId], () =>
    backendClient.from('compensation_bands').select().eq('workspace_id', workspaceId).order('department'),
  )

/** The texts from which contracts are written. */
export const contractTemplatesQuery = (workspaceId: string) =>
  backendQuery(['employment-arrangements', workspaceId, 'contracts'], () =>
    backendClient
      .from('employment_arrangements')
      .select()
      .eq('workspace_id', workspaceId)
      .eq('document_type', 'employment_contract')
      .neq('content', '')
      .order('name'),
  )
export type ContractTemplate = AnswerOf<typeof contractTemplatesQuery>[number]
