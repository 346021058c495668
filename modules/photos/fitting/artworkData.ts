import { readWaitingFiles } from '~/modules/create/services/projects/readWaitingFiles'
import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { asProjectKind } from '~/shared/editor/projects/projectKinds'
import type { ListedProject } from '~/modules/create/services/projects/listedProject'
import { loadDesign } from '~/modules/create/services/store/useCanvasDesign'
import type { Artwork } from '~/modules/photos/model/fitted'
import { packPixels } from '~/modules/photos/pixels/pictureWork'
import { keepPixels } from '~/modules/photos/pixels/pixelFiles'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'
import { loadPhotoProject } from '~/modules/photos/screen/storedPhoto'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { withoutEmptyPlaces } from '~/shared/drawing/page/emptyPlaces'
import { literal } from '~/shared/records/filters'

/** The newest ones; a search finds all others. */
const most = 60

const columns =
  'id, name, kind, thumbnail_url, has_old_picture, first_page, canvas_width, canvas_height, current_version'

export type DesignToFit = Pick<
  ListedProject,
  ('id' | 'name' | 'kind' | 'thumbnail_url' | 'has_old_picture' | 'first_page') | ('canvas_width' | 'canvas_height')
> & { current_version: number | null }

/** What can be laid on a photo. */
export const designsToFitQuery = (workspaceId: string, words: string) =>
  queryOptions({
    queryKey: ['designs-to-fit', workspaceId, words],
    queryFn: async ({ signal }): Promise<DesignToFit[]> => {
      const { data } = await backendClient
        .from('studio_projects')
        .select<string, DesignToFit>(columns)
        .eq('workspace_id', workspaceId)
        .in('kind', ['design', 'presentation', 'photo'])
        .is('trashed_at', null)
        .not('is_archived', 'is', true)
        .ilike('name', `%${literal(words)}%`)
        .order('updated_at', { ascending: false })
        .limit(most)
        .abortSignal(signal)
        .throwOnError()
      return data.map((project) => ({ ...project, kind: asProjectKind(project.kind) }))
    },
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
    staleTime: 60_000,
  })

/** As which of its versions a design is stored by now; null where it is gone, or closed to this person. */
export const designVersionQuery = (id: string) =>
  queryOptions({
    queryKey: ['fitted-design-version', id],
    queryFn: async ({ signal }) => {
      const found = backendClient.from('studio_projects').select('current_version').eq('id', id)
      const { data } = await found.is('trashed_at', null).abortSignal(signal).maybeSingle().throwOnError()
      return data && { version: data.current_version }
    },
    staleTime: 30_000,
  })

/** A design is kept no larger than photos have room for it. */
const longest = 2000

async function drawDesign(id: string): Promise<{ canvas: HTMLCanvasElement; version: number | null; name: string }> {
  const gone = () => new Error(translations.t('photos:fitting.gone', 'This design can no longer be opened'))
  await readWaitingFiles([id])
  const stored = await loadDesign(id, { isGlance: true })
  if (!stored) throw gone()
  const { design, pages } = stored
  const { name, current_version: version = null } = design
  if (design.kind === 'photo') {
    const photo = await loadPhotoProject(id)
    if (!photo) throw gone()
    const { layers, width, height } = photo.content
    return { canvas: await renderPhoto(layers, width, height, longest), version, name }
  }
  const [{ withFreshMedia }, { drawPage }] = await Promise.all([
    import('~/shared/drawing/media/withMediaAddresses'),
    import('~/shared/drawing/page/drawPagePicture'),
  ])
  const [page] = await withFreshMedia(pages.slice(0, 1), id)
  if (!page) throw new Error(translations.t('photos:fitting.empty', 'This design has no page yet'))
  const width = Math.round(longest * Math.min(1, page.width / page.height))
  return { canvas: await drawPage(withoutEmptyPlaces(page), Math.max(1, width)), version, name }
}

/** The first page of a design, as it is stored now. */
export async function takeDesign(id: string, workspaceId: string): Promise<Artwork> {
  const { canvas, version, name } = await drawDesign(id)
  const { width, height } = canvas
  const src = await keepPixels(await packPixels(canvas), workspaceId)
  return { name, src, width, height, design: { id, version } }
}
