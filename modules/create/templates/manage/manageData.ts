import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** The categories in which a workspace keeps its collections of templates. */
export const workspaceCategoriesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['workspace-template-categories', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('workspace_template_categories')
        .select('id, name, slug, parent_id, sort_order, names:template_category_translations(lang, name)')
        .eq('workspace_id', workspaceId)
        .order('sort_order')
        .order('name')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })

/** The workspaces whose templates the person keeps in order. */
export const managedWorkspacesQuery = queryOptions({
  queryKey: ['template-workspaces'],
  queryFn: async ({ signal }) =>
    (await backendClient.rpc('my_template_workspaces').abortSignal(signal).throwOnError()).data,
})

/** How many templates stand under each name, with drafts. */
export const templateCountsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['template-counts', workspaceId],
    queryFn: async ({ signal }) => {
      const wish = { p_workspace_id: workspaceId }
      const { data } = await backendClient.rpc('count_templates', wish).abortSignal(signal).throwOnError()
      return Object.fromEntries(data.map(({ category, templates }) => [category ?? '', templates]))
    },
    enabled: workspaceId !== '',
  })

export type Arrangement = { id: string; category?: string | null; tags?: string[] }

/** Puts templates in order together, all of them or none, and answers how each was before. */
export async function arrangeTemplates(p_changes: Arrangement[]): Promise<Arrangement[]> {
  const { data } = await backendClient.rpc('arrange_templates', { p_changes }).throwOnError()
  return Array.isArray(data) ? (data as Arrangement[]) : []
}

export type Tagging = { ids: string[]; tags: string[]; mode: 'add' | 'replace' | 'remove'; collectionId?: string }

export async function bulkTagTemplates({ ids, tags, mode, collectionId }: Tagging) {
  const wish = { p_ids: ids, p_tags: tags, p_mode: mode, p_collection_id: collectionId }
  return (await backendClient.rpc('set_template_facets', wish).throwOnError()).data
}

/** Before another one of the same category, or at its end; without a category at the top. */
export type Placing = { id: string; categoryId: string | null; before?: string }

export async function placeInTemplates({ id, categoryId, before }: Placing): Promise<void> {
  const wish = { p_id: id, p_category_id: categoryId ?? undefined, p_before: before }
  await backendClient.rpc('place_in_templates', wish).throwOnError()
}
