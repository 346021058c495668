import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { criteriaOf } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { requireChanged } from '~/shared/records/requireChanged'
import { templateList } from './templates'

/** The name of all lists of them. "email-templates" are those of newsletters. */
export const templatesKey = 'campaign-mail-templates'

export const templatesPageQuery = (workspaceId: string, state: ListState) =>
  listPageQuery(templatesKey, workspaceId, state, () => {
    const wanted = {
      p_workspace_id: workspaceId,
      p_search: state.search,
      p_criteria: JSON.stringify(criteriaOf(templateList.filters, state.filters)),
    }
    return inOrder(
      backendClient.rpc('filter_email_templates', wanted, { get: true, count: 'exact' }).select('*'),
      state.sort,
    )
  })

export type MailTemplate = AnswerOf<typeof templatesPageQuery>['data'][number]

export const templateQuery = (workspaceId: string, id: string) =>
  recordQuery(templatesKey, workspaceId, id, () => backendClient.from('hub_email_templates').select('*'))

/** All of them by name, to begin a mail with. */
export const templateChoicesQuery = (workspaceId: string) =>
  backendQuery([templatesKey, workspaceId, 'choices'], () =>
    backendClient
      .from('hub_email_templates')
      .select('id, name, subject_template, body_template_html')
      .eq('workspace_id', workspaceId)
      .order('name')
      .limit(200),
  )

/** The folders of the workspace that a template can lie in. */
export const templateFoldersQuery = (workspaceId: string) =>
  backendQuery([templatesKey, workspaceId, 'folders'], () =>
    backendClient
      .from('folders')
      .select('id, name')
      .eq('workspace_id', workspaceId)
      .eq('is_personal', false)
      .is('deleted_at', null)
      .order('name')
      .limit(200),
  )

type Row = Database['public']['Tables']['hub_email_templates']['Insert']

/** Stores a template. Repeated with the same id it changes that one. */
export async function keepTemplate(row: Row): Promise<void> {
  requireChanged((await backendClient.from('hub_email_templates').upsert(row).select('id').throwOnError()).data)
}

/** "Welcome (Copy)" with all that "Welcome" has. */
export const copyOfTemplate = (template: MailTemplate, id: string): Row => ({
  id,
  workspace_id: template.workspace_id,
  name: `${template.name} (Copy)`,
  subject_template: template.subject_template,
  body_template_html: template.body_template_html,
  category: template.category,
  tags: template.tags,
  folder_id: template.folder_id,
})
