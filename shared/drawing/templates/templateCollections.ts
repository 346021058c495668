import { queryOptions, useQuery } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { changeRow, deleteRow } from '~/shared/records/changeRow'

const table = 'workspace_template_collections'

const templateCollectionsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['workspace-template-collections', workspaceId],
    queryFn: async ({ signal }) => {
      const found = backendClient
        .from(table)
        .select(
          `id, workspace_id, name, slug, description, category_id, is_published, sort_order, updated_at, visible_from, visible_until,
           bundle_enabled,
           category:workspace_template_categories(id, name, project_type),
           audience:template_collection_visibility_groups(group_id),
           names:collection_translations(lang, name)`,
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
  /** That of a new one, too: sent again, it is still the same. */
  id: string
  name: string
  description?: string
  category_id: string
  /** From and until when people find it, if not always. */
  visible_from?: string | null
  visible_until?: string | null
  /** People begin its templates together. */
  bundle_enabled?: boolean
}

/**
 * Makes a collection or changes one, in any workspace whose rows the person may change. Who sees it stays as it is unless groups are
 * named; with an empty list everybody does.
 */
export async function saveTemplateCollection(
  workspaceId: string,
  { id, name, description, category_id, ...dates }: CollectionForm,
  groupIds?: string[],
  /** In other languages, by their codes. */
  names?: Record<string, string>,
): Promise<void> {
  const p_changes = {
    ...dates,
    name: name.trim(),
    description: description?.trim() || null,
    category_id: category_id === noCategory ? null : category_id,
  }
  const wish = { p_id: id, p_workspace_id: workspaceId, p_changes, p_group_ids: groupIds, p_names: names }
  await backendClient.rpc('save_template_collection', wish).throwOnError()
}

/** Whether others than the workspace find it, where that keeps the catalogue. */
export const publishTemplateCollection = (change: { id: string; is_published: boolean }): Promise<void> =>
  changeRow(table, change.id, { is_published: change.is_published })

export const deleteTemplateCollection = (id: string): Promise<void> => deleteRow(table, id)
