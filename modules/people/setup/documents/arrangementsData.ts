import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'

export type Arrangement = Database['public']['Tables']['employment_arrangements']['Row']

/** Without their texts. */
export const arrangementsQuery = (workspaceId: string) =>
  backendQuery(['employment-arrangements', workspaceId], () =>
    backendClient
      .from('employment_arrangements')
      .select('id, name, document_type, contract_type, entity_id')
      .eq('workspace_id', workspaceId)
      .order('name'),
  )
export type ListedArrangement = AnswerOf<typeof arrangementsQuery>[number]

export const arrangementQuery = (workspaceId: string, id: string) =>
  backendQuery(['employment-arrangements', workspaceId, id], () =>
    backendClient.from('employment_arrangements').select().eq('workspace_id', workspaceId).eq('id', id),
  )
