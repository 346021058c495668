import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** How reports look on paper, by their kind. */
export const reportTemplatesQuery = (workspaceId: string) =>
  backendQuery(['report-templates', workspaceId], () =>
    backendClient
      .from('report_templates')
      .select('id, name, report_type, description, html_content, is_default')
      .eq('workspace_id', workspaceId)
      .order('report_type')
      .order('name'),
  )

export type ReportTemplate = AnswerOf<typeof reportTemplatesQuery>[number]

export async function saveReportTemplate(workspace_id: string, template: ReportTemplate): Promise<void> {
  await backendClient
    .from('report_templates')
    .upsert({ workspace_id, ...template })
    .throwOnError()
}
