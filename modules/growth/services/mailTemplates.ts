import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { requireChanged } from '~/shared/records/requireChanged'

/** The name of all lists of them. "email-templates" are those of newsletters. */
export const templatesKey = 'campaign-mail-templates'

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

export type TemplateRow = Database['public']['Tables']['hub_email_templates']['Insert']

/** Stores a template. Repeated with the same id it changes that one. */
export async function keepTemplate(row: TemplateRow): Promise<void> {
  requireChanged((await backendClient.from('hub_email_templates').upsert(row).select('id').throwOnError()).data)
}
