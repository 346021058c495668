import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export type TemplateFacetValue = { id: string; label: string }
/** By what people narrow a collection of templates, with its values in their order. */
export type TemplateFacet = { id: string; name: string; values: TemplateFacetValue[] }

export const templateFacetsQuery = (collectionId: string) =>
  queryOptions({
    queryKey: ['template-facets', collectionId],
    queryFn: async ({ signal }): Promise<TemplateFacet[]> => {
      const { data } = await backendClient
        .from('studio_template_facets')
        .select('id, name, values:studio_template_facet_values(id, label, sort_order)')
        .eq('collection_id', collectionId)
        .order('sort_order')
        .order('sort_order', { referencedTable: 'values' })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: collectionId !== '',
    staleTime: 300_000,
  })
