import { queryOptions } from '@tanstack/react-query'
import { overlayCollectionNames } from '~/packages/core/templates/translatedNames'
import { backendClient } from '~/packages/db/backendClient'
import type { TemplateCategory } from './templatesData'

type Category = { id: string; name: string; parent_id: string | null }
type Collection = { id: string; name: string; name_en?: string; category_id: string | null }

/** Categories with what stands below them, then the collections that stand in none. Templates name them by their first name. */
function treeOf(categories: Category[], collections: Collection[], parentId: string | null = null): TemplateCategory[] {
  const known = new Set(categories.map(({ id }) => id))
  const isHere = (id: string | null) => (id !== null && known.has(id) ? id : null) === parentId
  return [
    ...categories
      .filter(({ parent_id }) => isHere(parent_id))
      .map(({ id, name }) => ({ id, slug: name, name, below: treeOf(categories, collections, id) })),
    ...collections
      .filter(({ category_id }) => isHere(category_id))
      .map(({ id, name, name_en = name }) => ({ id, slug: name_en, name, below: [] })),
  ]
}

/** Where a workspace keeps its own templates. What cannot be read is left out. */
export const templateTaxonomyQuery = (workspaceId: string, language: string) =>
  queryOptions({
    queryKey: ['workspace-template-taxonomy', workspaceId, language],
    enabled: workspaceId !== '',
    staleTime: 60_000,
    queryFn: async ({ signal }) => {
      const inOrder = { ascending: true }
      const [categories, collections] = await Promise.all([
        backendClient
          .from('workspace_template_categories')
          .select('id, name, parent_id, project_type, sort_order')
          .eq('workspace_id', workspaceId)
          .in('project_type', ['design', 'all'])
          .order('sort_order', inOrder)
          .order('name', inOrder)
          .abortSignal(signal),
        backendClient
          .from('workspace_template_collections')
          .select('id, name, category_id, sort_order')
          .eq('workspace_id', workspaceId)
          .order('sort_order', inOrder)
          .order('name', inOrder)
          .abortSignal(signal),
      ])
      return treeOf(
        categories.data ?? [],
        await overlayCollectionNames(backendClient, collections.data ?? [], language),
      )
    },
  })
