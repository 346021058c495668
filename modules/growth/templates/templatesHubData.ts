import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database, Json } from '~/packages/db/database.types'
import { documentTypes, type DocumentType } from '~/shared/documents/documentTypes'
import { templatesOf, type TemplateSet } from '~/shared/documents/templateSets'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'

type TemplateRow = Database['public']['Tables']['hub_proposal_templates']['Insert']
export type TemplateFields = Partial<TemplateRow> & { name: string }

/** Repeated with the same id it is the same template. */
export async function createTemplate(workspaceId: string, id: string, fields: TemplateFields): Promise<string> {
  const row = { ...fields, id, workspace_id: workspaceId, is_default: false }
  requireChanged((await backendClient.from('hub_proposal_templates').upsert(row).select('id').throwOnError()).data)
  return id
}

export const updateTemplate = (id: string, fields: Partial<TemplateRow>): Promise<void> =>
  changeRow('hub_proposal_templates', id, fields)

export const deleteTemplate = (id: string): Promise<void> => deleteRow('hub_proposal_templates', id)

export async function setTemplateStatus(id: string, status: 'draft' | 'published'): Promise<void> {
  const { data } = await backendClient.rpc('change_template', { p_id: id, p_json: { status } }).throwOnError()
  requireChanged(data ? [id] : [])
}

type Design = { html: string; project: Json; name: string }

/** Keeps a new design, unless the content is no longer the one that it began with; answers whether it did. */
export async function keepDesign(id: string, was: string, { html, project, name }: Design): Promise<boolean> {
  const wish = { p_id: id, p_json: { gjsProject: project }, p_html: html, p_name: name, p_was: was }
  return (await backendClient.rpc('change_template', wish).throwOnError()).data
}

export const wholeTemplateQuery = (workspaceId: string, id: string) =>
  queryOptions({
    queryKey: ['proposal-template', workspaceId, id, 'whole'],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_proposal_templates')
        .select(
          'id, name, description, category, html_content, template_type, document_type, template_set_id, json_content',
        )
        .eq('workspace_id', workspaceId)
        .eq('id', id)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })

export type WholeTemplate = AnswerOf<typeof wholeTemplateQuery>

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

export const categoryOf = (type: DocumentType): string => documentTypes[type].category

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
