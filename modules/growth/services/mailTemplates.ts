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
      .limit(1000),
  )

/** The same for a menu, without their texts. */
export const templateNamesQuery = (workspaceId: string) =>
  backendQuery([templatesKey, workspaceId, 'names'], () =>
    backendClient
      .from('hub_email_templates')
      .select('id, name, subject:subject_template')
      .eq('workspace_id', workspaceId)
      .order('name')
      .limit(1000),
  )

export async function readTemplate(id: string) {
  const template = backendClient.from('hub_email_templates').select('subject:subject_template, body:body_template_html')
  return (await template.eq('id', id).single().throwOnError()).data
}

export type TemplateRow = Database['public']['Tables']['hub_email_templates']['Insert']

/** Stores a template. Repeated with the same id it changes that one. */
export async function keepTemplate(row: TemplateRow): Promise<void> {
  requireChanged((await backendClient.from('hub_email_templates').upsert(row).select('id').throwOnError()).data)
}
