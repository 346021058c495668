import { type Newsletter, newsletterOf, writeNewsletter } from '~/modules/newsletters/content/newsletter'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Json } from '~/packages/db/database.types'

/** Something to begin with, as a newsletter whose page gets this id. */
export type OfferedMail = { id: string; make: (pageId: string) => Newsletter }

type Saving = { id: string; workspaceId: string; name: string; newsletter: Newsletter }

/** Keeps a newsletter as a template of the workspace. The same id keeps the same one, however often it is sent. */
export async function saveMailTemplate({ id, workspaceId, name, newsletter }: Saving): Promise<void> {
  const { subject, previewText } = newsletter.facts
  const template = {
    id,
    workspace_id: workspaceId,
    scope: 'tenant',
    status: 'published',
    project_type: 'newsletter',
    name,
    title_en: name,
    subject,
    preview_text: previewText,
    parsed_data: writeNewsletter(newsletter) as Json,
  }
  await backendClient.from('design_templates').upsert(template).throwOnError()
}

/** The newsletters that people of the workspace have kept as templates, the newest first. */
export const ownMailTemplatesQuery = (workspaceId: string) =>
  backendQuery(
    ['templates', workspaceId, 'newsletter'],
    () =>
      backendClient
        .from('design_templates')
        .select('id, name, parsed_data')
        .match({ workspace_id: workspaceId, scope: 'tenant', project_type: 'newsletter' })
        .not('parsed_data', 'is', null)
        .order('created_at', { ascending: false })
        .limit(100),
    { staleTime: 300_000 },
  )

/** What lies in such a template. */
export const mailOfTemplate = (parsed_data: Json): Newsletter => newsletterOf({ content: parsed_data })
