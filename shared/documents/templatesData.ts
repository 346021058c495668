import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** The templates of a workspace, without their content. */
export function templatesQuery(workspaceId: string) {
  return backendQuery(['proposal-templates', workspaceId], () =>
    backendClient
      .from('hub_proposal_templates')
      .select(
        'id, name, description, category, document_type, template_type, is_system, template_set_id, updated_at, status:json_content->>status',
      )
      .eq('workspace_id', workspaceId)
      .order('name'),
  )
}

export type ListedTemplate = AnswerOf<typeof templatesQuery>[number]

/** Drafts are for those who write them. */
export const isUsable = ({ status }: Pick<ListedTemplate, 'status'>): boolean => status !== 'draft'

export function templateHtmlQuery(workspaceId: string, id: string) {
  return queryOptions({
    queryKey: ['proposal-template', workspaceId, id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_proposal_templates')
        .select('html_content')
        .eq('id', id)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data?.html_content ?? ''
    },
  })
}
