import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { documentTypes } from '~/shared/documents/documentTypes'
import { templatesOf, type TemplateSet } from '~/shared/documents/templateSets'

/** Adds the templates of a set whose names are not taken yet, as drafts; answers how many those were. */
export async function addTemplateSet(workspaceId: string, set: TemplateSet, taken: string[]): Promise<number> {
  const rows = templatesOf(set)
    .filter(({ name }) => !taken.includes(name))
    .map(({ name, documentType, category, html }) => ({
      workspace_id: workspaceId,
      name,
      description: `${documentTypes[documentType].label.english} template using ${set.name} style`,
      template_type: documentType,
      category,
      template_set_id: set.id,
      html_content: html,
      json_content: { status: 'draft' },
    }))
  if (rows.length === 0) return 0
  return (await backendClient.from('hub_proposal_templates').insert(rows).select('id').throwOnError()).data.length
}

/** Designs for websites, the own ones first. */
export const websiteTemplatesQuery = (workspaceId: string) =>
  backendQuery(['platform-website-templates', workspaceId], () =>
    backendClient
      .from('canvas_templates_v')
      .select('id, slug, workspace_id, name, category, description, thumbnail_url, is_public, status')
      .eq('project_type', 'website')
      .or(`workspace_id.eq.${workspaceId},is_public.is.true`)
      .order('is_public')
      .order('name'),
  )
