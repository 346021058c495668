import { knownValues } from '~/modules/brand/services/templateFields/autoFill'
import { dedupeFields } from '~/modules/brand/services/templateFields/fieldLists'
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { createPictureCopies } from '~/modules/create/services/placeholders/pictureCopies'
import { beginningOf } from '~/modules/create/services/templates/templateBeginning'
import { backendAddress } from '~/packages/db/backendSettings'
import { assetTracker } from '~/shared/drawing/media/assetTracker'
import { drawPagePicture } from '~/shared/drawing/page/drawPagePicture'
import type { FillDraft } from './fillData'
import { filledPages, type Filling, type OpenedTemplate } from './filledTemplate'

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

const isOutside = (value: string) =>
  /^https?:/i.test(value) && ![backendAddress, location.origin].some((own) => value.startsWith(own))

/** What stands in the pictures of a template. */
function picturesIn({ id, fields }: OpenedTemplate, { values, keyFor, sources }: Filling): string[] {
  const asked = dedupeFields(fields)
  const known = knownValues(asked, sources)
  return asked.flatMap(({ key, type }) => {
    const value = values[keyFor(id, key) ?? ''] ?? known[key]
    return (type === 'image' || type === 'logo') && typeof value === 'string' && value ? value : []
  })
}

/** Makes a project of a template as its preview shows it, with the pages that are wanted. */
export async function autoCreateFromTemplate(project: NewProject): Promise<{ id: string }> {
  const { id, workspaceId, userId, folderId, template, filling, draft, listingTerms } = project
  const { pages: _, workspaceId: home, source_template_id, name, ...begun } = await beginningOf(template.content)
  const pictures = picturesIn(template, filling)
  // Another site may take its pictures away.
  const outside = pictures.filter(isOutside)
  const copies = createPictureCopies(userId)
  await copies.fetch(outside, true)
  const mediaAt: Filling['mediaAt'] = (value) => {
    const copy = outside.includes(value) ? copies.mediaAt(value) : undefined
    return copy?.url ? copy : filling.mediaAt?.(value)
  }
  const left = draft.leftOut[template.id] ?? []
  const pages = filledPages(template, { ...filling, mediaAt }).filter((_page, place) => !left.includes(place))
  const [first] = pages
  if (!first) throw new Error(`The template ${template.id} cannot be read`)
  const source = !home || home === workspaceId ? { source_template_id } : {}
  const { width, height } = first
  const made = await createDesignProject({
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
  const listed = copies.list(
    outside.filter((value) => copies.mediaAt(value).url),
    workspaceId,
    id,
  )
  const uploads = pictures.flatMap((value) => {
    const { name: label = value, upload } = draft.pictures[value] ?? {}
    return upload ? assetTracker({ name: label, ...upload, userId, workspaceId, designId: id }) : []
  })
  // The project is there by now, and shows them to whoever may open it.
  for (const { status } of await Promise.allSettled([listed, ...uploads]))
    if (status === 'rejected') console.warn('[autoCreateFromTemplate] A picture is in no list of files')
  return made
}
