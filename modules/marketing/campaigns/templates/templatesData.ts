/*
 * Builds the queries that read templates and folders, and the row for a duplicate. The page, the
 * single template and both folder queries start from templatesKey, so refreshing that key reaches
 * them together. The query for used folders joins templates with !inner, which drops folders
 * without one, and a single joined template is enough to prove use. The copy names its fields one
 * by one, so the joined folder object never ends up in the row to be stored.
 */
import { copyName } from '~/shared/records/copyNames'
import { templatesKey, type TemplateRow } from '~/modules/growth/services/mailTemplates'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { criteriaOf } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { templateList } from './templates'

/**
 * The page and the single template select the same columns, so both bring the folder's name and
 * its deletion mark along.
 */
const columns = '*, folder:folders(name, deleted_at)'

export const templatesPageQuery = (workspaceId: string, state: ListState) =>
  listPageQuery(templatesKey, workspaceId, state, () => {
    // The filters travel as one JSON text, made from the definitions in templateList and the
    // values chosen in the state.
    const wanted = {
      p_workspace_id: workspaceId,
      p_search: state.search,
      p_criteria: JSON.stringify(criteriaOf(templateList.filters, state.filters)),
    }
    // With count 'exact' the answer also tells how many rows match in total, beyond those of the
    // page.
    return inOrder(
      backendClient.rpc('filter_email_templates', wanted, { get: true, count: 'exact' }).select(columns),
      state.sort,
    )
  })

/**
 * Derived from the query's answer, so a change to the selected columns shows up as type errors
 * where rows are used.
 */
export type MailTemplate = AnswerOf<typeof templatesPageQuery>['data'][number]

export const templateQuery = (workspaceId: string, id: string) =>
  recordQuery(templatesKey, workspaceId, id, () => backendClient.from('hub_email_templates').select(columns))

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

/** Those of them in which templates lie. */
export const usedFoldersQuery = (workspaceId: string) =>
  backendQuery([templatesKey, workspaceId, 'used folders'], () =>
    backendClient
      .from('folders')
      .select('id, name, templates:hub_email_templates!inner(id)')
      .eq('workspace_id', workspaceId)
      .is('deleted_at', null)
      .order('name')
      .limit(1, { referencedTable: 'templates' })
      .limit(200),
  )

/** "Welcome (Copy)" with all that "Welcome" has. */
export const copyOfTemplate = (template: MailTemplate, id: string): TemplateRow => ({
  id,
  workspace_id: template.workspace_id,
  name: copyName(template.name),
  subject_template: template.subject_template,
  body_template_html: template.body_template_html,
  category: template.category,
  tags: template.tags,
  folder_id: template.folder_id,
})
