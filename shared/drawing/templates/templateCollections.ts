import { queryOptions, useQuery } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'

const table = 'workspace_template_collections'

const templateCollectionsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['workspace-template-collections', workspaceId],
    queryFn: async ({ signal }) => {
      const found = backendClient
        .from(table)
        .select(
          `id, workspace_id, name, slug, description, category_id, is_published, sort_order, updated_at,
           category:workspace_template_categories(id, name, project_type)`,
        )
        .eq('workspace_id', workspaceId)
        .order('sort_order')
        .order('name')
      return (await found.abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '',
  })

export type TemplateCollection = AnswerOf<typeof templateCollectionsQuery>[number]

/** The collections in which a workspace keeps its templates of designs, each with its category. */
export const useWorkspaceTemplateCollections = (workspaceId: string) => useQuery(templateCollectionsQuery(workspaceId))

/** What a list of categories offers besides those. */
export const noCategory = 'none'

export type CollectionForm = {
  /** Absent for a new collection. */
  id?: string
  name: string
  slug?: string
  description?: string
  category_id: string
}

const slugOf = (name: string) =>
  name
    .normalize('NFKD')
    .toLowerCase()
    .replaceAll('ø', 'o')
    .replaceAll('æ', 'ae')
    .replace(/[̀-ͯ]/g, '')
    .replace(/[^\p{L}\p{N}]+/gu, '-')
    .replace(/^-|-$/g, '')

/** Makes a collection or changes one, in any workspace whose rows the person may change. Whether it is published stays as it is. */
export async function saveTemplateCollection(workspaceId: string, form: CollectionForm): Promise<void> {
  const values = {
    name: form.name.trim(),
    slug: form.slug?.trim() || slugOf(form.name),
    description: form.description?.trim() || null,
    category_id: form.category_id === noCategory ? null : form.category_id,
  }
  if (form.id) return changeRow(table, form.id, values)
  const made = backendClient.from(table).insert({ ...values, workspace_id: workspaceId })
  requireChanged((await made.select('id').throwOnError()).data)
}

/** Whether others than the workspace find it, where that keeps the catalogue. */
export const publishTemplateCollection = (change: { id: string; is_published: boolean }): Promise<void> =>
  changeRow(table, change.id, { is_published: change.is_published })

export const deleteTemplateCollection = (id: string): Promise<void> => deleteRow(table, id)
