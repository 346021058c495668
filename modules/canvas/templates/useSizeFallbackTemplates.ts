import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { fromPx } from '~/packages/core/documents/measurementUnit'
import { backendClient } from '~/packages/db/backendClient'
import { canvasTemplates } from '~/shared/drawing/templates/canvasTemplate'

type Size = { width: number; height: number }

const most = 50
/** In pixels. Millimetres and inches are rounded, so that the same paper has not always the same pixels. */
const tolerance = 2
const columns =
  'id, title_en, name, width, height, unit, page_count, status, scope, primary_thumbnail_ref, thumbnail_url, facets, created_at, updated_at'

/** A page as templates may have stored it. */
function sizesOf({ width, height }: Size): string {
  const around = (field: string, value: number, reach: number) =>
    `${field}.gte.${(value - reach).toFixed(3)},${field}.lte.${(value + reach).toFixed(3)}`
  return (['px', 'mm', 'cm', 'in'] as const)
    .map((unit) => {
      const reach = fromPx(tolerance, unit)
      return `and(${around('width', fromPx(width, unit), reach)},${around('height', fromPx(height, unit), reach)})`
    })
    .join(',')
}

/** Templates that were made for a page of this size, those of the workspace first, then the newest. */
export function useSizeFallbackTemplates(workspaceId: string, { width, height }: Size) {
  return useQuery({
    queryKey: ['templates', workspaceId, 'size', width, height],
    staleTime: 300_000,
    placeholderData: keepPreviousData,
    enabled: workspaceId !== '',
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .rpc('templates_in_sight', { p_kind: 'design', p_workspace_id: workspaceId })
        .select(columns)
        .or(sizesOf({ width, height }))
        .neq('status', 'draft')
        .order('created_at', { ascending: false })
        .limit(most)
        .abortSignal(signal)
        .throwOnError()
      return (await canvasTemplates(data))
        .filter((template) => {
          const isSame =
            Math.abs(template.width - width) <= tolerance && Math.abs(template.height - height) <= tolerance
          return isSame && template.thumbnail_url
        })
        .toSorted((one, other) => Number(other.isOwn) - Number(one.isOwn))
    },
  })
}
