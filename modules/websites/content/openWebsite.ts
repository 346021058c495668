import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { text } from '~/packages/core/text'
import { createOpenPages, type OpenPages } from '~/shared/builder/pages/openPages'
import type { Design } from '~/shared/drawing/stored/design'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { createDocumentSession, type DocumentSession, type Written } from '~/shared/editor/saving/documentSession'
import { keepPagePicture } from '~/modules/websites/services/keepPagePicture'
import { joinWebsites, type SiteFacts, type Website, writeWebsite } from './website'

export type StoredWebsite = {
  project: Design
  website: Website
  /** Nothing of it is stored yet. */
  isNew?: boolean
  /** Opened from this browser: the work there waits to be saved. */
  isKept?: boolean
}

export type OpenWebsite = {
  id: string
  workspaceId: string
  isReadOnly: boolean
  pages: OpenPages<SiteFacts>
  session: DocumentSession<Website>
  isStored: Observable<boolean>
  setName: (name: string) => void
}

const earlier = text('builder:history.earlier', 'Earlier version')

type Options = {
  isReadOnly: boolean
  readNewest: () => Promise<{ website: Website; version: number | null } | undefined>
}

/** A website for as long as it is open in this tab. */
export function openWebsite(stored: StoredWebsite, { isReadOnly, readNewest }: Options): OpenWebsite {
  const { project, website, isNew = false, isKept } = stored
  const { id, workspace_id, folder_id } = project
  let name = project.name
  const pages = createOpenPages<SiteFacts>(website)
  const isStored = createObservable(!isNew)
  const picture = keepPagePicture(id, workspace_id, () => pages.read().pages[0])
  /** As it was when it was last the same here and in the store. */
  let base = website
  /** The version that `rejoin` has brought in. */
  let joined: number | undefined

  async function write(content: Website, basedOn: number | null): Promise<Written> {
    // The row is made with the first save: a site that nobody wrote in leaves nothing behind.
    if (!isStored.get()) {
      await createDesignProject({ id, name, workspace_id, folder_id, project_type: 'website' })
      isStored.set(true)
    }
    const current_version = joined === undefined ? basedOn : Math.max(joined, basedOn ?? 0)
    const result = await saveDesign({ id, workspace_id, kind: 'website', current_version }, writeWebsite(content))
    if (result.outcome === 'saved') base = content
    return result
  }

  /** A colleague has saved other pages: those come in, and one's own stay. */
  async function rejoin(): Promise<boolean> {
    const newest = await readNewest()
    if (!newest) return false
    if (joined !== undefined && newest.version === joined) return true
    const together = joinWebsites(base, pages.read(), newest.website)
    if (!together) return false
    base = newest.website
    joined = newest.version ?? undefined
    pages.takeOver(together)
    return true
  }

  const session = createDocumentSession<Website>({
    id,
    workspaceId: workspace_id,
    editorType: 'website',
    version: project.current_version ?? null,
    isReadOnly,
    row: { name, folder_id },
    read: pages.read,
    replace: (next) => pages.replace(earlier, next),
    write,
    rejoin,
    onSaved: picture.afterSave,
    onLeft: picture.onLeft,
  })
  pages.onChange(() => session.persistence.markDirty())
  if (isKept) {
    session.persistence.markDirty()
    session.persistence.markKept(true)
  }
  return { id, workspaceId: workspace_id, isReadOnly, pages, session, isStored, setName: (next) => (name = next) }
}
