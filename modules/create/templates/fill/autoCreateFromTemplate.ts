import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { beginningOf } from '~/modules/create/services/templates/templateBeginning'
import { backendAddress } from '~/packages/db/backendSettings'
import { assetTracker } from '~/shared/drawing/media/assetTracker'
import { fetchFile } from '~/shared/drawing/media/fetchFile'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { type UploadedMedia, uploadToAssetsBucket } from '~/shared/drawing/media/uploadMedia'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { drawPagePicture } from '~/shared/drawing/page/drawPagePicture'
import { loadPageFonts } from '~/shared/drawing/page/loadPageFonts'
import { fitChangedTexts } from '~/shared/drawing/settling/fitChangedTexts'
import type { FillDraft } from './fillData'
import { fillIn, type Filling, type OpenedTemplate, picturesIn } from './filledTemplate'

export type NewProject = {
  /** Made by the page: sent again, the request finds what it has made. */
  id: string
  workspaceId: string
  userId: string
  folderId?: string
  template: OpenedTemplate
  filling: Filling
  draft: Pick<FillDraft, 'leftOut' | 'pictures'>
  /** The house or flat that it is for. */
  listingTerms?: { search_key: string; search_term: string }[]
}

/** Other sites may take their pictures away, and a new portrait takes the place of the old one. */
const isFleeting = (value: string) =>
  /\/avatars\//.test(value) ||
  (/^https?:/i.test(value) && ![backendAddress, location.origin].some((own) => value.startsWith(own)))

/** A file of one's own that came from the profile: it may never have been in a project, which shows it to colleagues. */
const ownFile = (storageKey: string, userId: string, url = ''): UploadedMedia | undefined =>
  storageKey.startsWith(`${userId}/`)
    ? { url, storageKey, mimeType: /\.(mp4|mov|webm)$/i.test(storageKey) ? 'video/mp4' : 'image/jpeg', size: 0 }
    : undefined

/** Copies of those pictures for the project. One that cannot be had is shown from where it is. */
async function copyPictures(values: string[], userId: string): Promise<Map<string, UploadedMedia>> {
  const copies = new Map<string, UploadedMedia>()
  for (const value of new Set(values.filter(isFleeting))) {
    try {
      // oxlint-disable-next-line no-await-in-loop -- there are few of them
      const picture = await (await fetchFile(resolveMediaSrc(value))).blob()
      if (!picture.type.startsWith('image/')) continue
      const name = URL.parse(value, location.origin)?.pathname.split('/').at(-1) || 'picture'
      // oxlint-disable-next-line no-await-in-loop
      const copy = await uploadToAssetsBucket(new File([picture], name, { type: picture.type }), userId)
      if (copy) copies.set(value, copy)
    } catch (error) {
      console.warn('[autoCreateFromTemplate] A picture could not be copied:', error)
    }
  }
  return copies
}

/** The pages of a template as they are made. */
async function filledPages(template: OpenedTemplate, filling: Filling): Promise<DesignPage[]> {
  const { before, after } = fillIn(template, filling, template.content.pages)
  await loadPageFonts(after)
  return fitChangedTexts(before, after).pages
}

/** Makes a project of a template as its preview shows it, with the pages that are wanted. */
export async function autoCreateFromTemplate(wanted: NewProject): Promise<{ id: string }> {
  const { id, workspaceId, userId, folderId, template, filling, draft, listingTerms } = wanted
  const { pages: _, workspaceId: home, source_template_id, name, ...begun } = await beginningOf(template.content)
  const pictures = picturesIn(template, filling)
  const copies = await copyPictures(pictures, userId)
  const mediaAt: Filling['mediaAt'] = (value) => copies.get(value) ?? filling.mediaAt?.(value)
  const left = draft.leftOut[template.id] ?? []
  const made = await filledPages(template, { ...filling, mediaAt })
  const pages = made.filter((_page, place) => !left.includes(place))
  const [first] = pages
  if (!first) throw new Error(`The template ${template.id} cannot be read`)
  const source = !home || home === workspaceId ? { source_template_id } : {}
  const { width, height } = first
  const project = await createDesignProject({
    id,
    name: name ?? first.name,
    workspace_id: workspaceId,
    folder_id: folderId,
    ...begun,
    designMetadata: { ...begun.designMetadata, ...(listingTerms && { search_params: listingTerms }) },
    ...source,
    pages,
    width,
    height,
    // A picture that cannot be drawn is no reason to have no project.
    thumbnail_data: await drawPagePicture(first).catch(() => undefined),
  })
  const listed = pictures.flatMap((value) => {
    const { name: label = value.split('/').at(-1) ?? value, upload: chosen } = draft.pictures[value] ?? {}
    const upload = chosen ?? copies.get(value) ?? ownFile(value, userId, filling.mediaAt?.(value)?.url)
    return upload ? assetTracker({ name: label, ...upload, userId, workspaceId, designId: id }) : []
  })
  // The project is there by now, and shows them to whoever may open it.
  for (const { status } of await Promise.allSettled(listed))
    if (status === 'rejected') console.warn('[autoCreateFromTemplate] A picture is in no list of files')
  return project
}
