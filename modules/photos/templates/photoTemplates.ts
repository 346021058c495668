import { queryOptions } from '@tanstack/react-query'
import { layerScaler } from '~/modules/photos/compositor/scaleLayers'
import { duplicateLayerTree } from '~/modules/photos/model/layerTree'
import type { PhotoContent, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { photoOf } from '~/modules/photos/model/photoSnapshot'
import { backendClient } from '~/packages/db/backendClient'

/** Templates for photos: those of the workspace, and what everybody sees of the catalogue. */
export const photoTemplatesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['templates', workspaceId, 'photo'],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .rpc('templates_in_sight', { p_kind: 'photo', p_workspace_id: workspaceId }, { get: true })
        .select('id, name, title_en, width, height, primary_thumbnail_ref, thumbnail_url')
        .order('sort_order')
        .order('created_at', { ascending: false })
        .limit(60)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
    staleTime: 300_000,
  })

export type PhotoTemplate = NonNullable<
  Awaited<ReturnType<NonNullable<ReturnType<typeof photoTemplatesQuery>['queryFn']>>>
>[number]

/** What a template holds, with ids of its own for whoever uses it. */
export async function readPhotoTemplate(id: string): Promise<PhotoContent> {
  const { data } = await backendClient.from('design_templates').select('pages').eq('id', id).single().throwOnError()
  const content = photoOf({ content: { pages: data.pages } })
  if (!content) throw new Error('The template holds no photo')
  return { ...content, layers: content.layers.map((layer) => duplicateLayerTree(layer, 0, 0, layer.name).layer) }
}

/** As large as it fits into a photo, in its middle. */
export function fitTemplate(template: PhotoContent, { width, height }: PhotoContent): PhotoLayer[] {
  const scale = Math.min(width / template.width, height / template.height)
  const x = (template.width - width / scale) / 2
  const y = (template.height - height / scale) / 2
  return layerScaler({ scale, x, y })(template.layers)
}
