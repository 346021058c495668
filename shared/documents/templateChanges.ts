import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import type { Database, Json } from '~/packages/db/database.types'
import { deleteRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'
import { defaultTemplateKeys, documentTypes, type DocumentType } from './documentTypes'

type TemplateRow = Database['public']['Tables']['hub_proposal_templates']['Insert']
export type TemplateFields = Partial<TemplateRow> & { name: string }

/** Where a template is changed on the page itself. */
export const templateEditor = (id: string): string => `/customers/templates/${id}`

/** Repeated with the same id it is the same template. */
export async function createTemplate(workspaceId: string, id: string, fields: TemplateFields): Promise<string> {
  const row = { ...fields, id, workspace_id: workspaceId, is_default: false }
  requireChanged((await backendClient.from('hub_proposal_templates').upsert(row).select('id').throwOnError()).data)
  return id
}

export const deleteTemplate = (id: string): Promise<void> => deleteRow('hub_proposal_templates', id)

export async function setTemplateStatus(id: string, status: 'draft' | 'published'): Promise<void> {
  const { data } = await backendClient.rpc('change_template', { p_id: id, p_json: { status } }).throwOnError()
  requireChanged(data ? [id] : [])
}

type Kept = {
  html: string
  name: string
  /** Members of its state, such as what the visual editor needs. */
  state?: { [name: string]: Json }
  description?: string | null
  type?: DocumentType
}

/** Keeps a new text, unless the stored one is no longer that with which it began; answers whether it did. */
export async function keepTemplate(id: string, was: string, { html, name, state = {}, description, type }: Kept) {
  const values = {
    ...(description !== undefined && { description }),
    ...(type && { template_type: type, category: documentTypes[type].category }),
  }
  const wish = { p_id: id, p_json: state, p_html: html, p_name: name, p_was: was, p_values: values }
  return (await backendClient.rpc('change_template', wish).throwOnError()).data
}

/** Lets the documents of a type begin with a template, which everybody may use from then on. */
export async function makeTemplateDefault(workspaceId: string, id: string, type: DocumentType): Promise<void> {
  const key = defaultKeyOf(type)
  if (!key) return
  await setTemplateStatus(id, 'published')
  const p_patch = { [key]: id }
  await backendClient.rpc('patch_workspace_settings', { p_workspace_id: workspaceId, p_patch }).throwOnError()
}

/** The setting that names the default of a type; undefined for types without one. */
export const defaultKeyOf = (type: string | undefined): string | undefined =>
  (defaultTemplateKeys as Record<string, string>)[type ?? '']

/** What takes the place of a default once it is deleted; null where that is the usual style. */
export const nextDefaultQuery = (id: string) =>
  queryOptions({
    queryKey: ['proposal-template', 'next default', id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient.rpc('next_default_template', { p_id: id }).abortSignal(signal).throwOnError()
      return data[0]?.name ?? null
    },
    staleTime: 0,
  })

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
