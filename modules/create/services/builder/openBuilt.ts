import type { ProjectPlace } from '~/modules/create/services/access/ProjectGate'
import type { Stored } from '~/modules/create/services/access/storedProject'
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { text } from '~/packages/core/text'
import { cssOfPage } from '~/shared/builder/pages/builtPages'
import { createOpenPages, type OpenPages, type PagesWith } from '~/shared/builder/pages/openPages'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { createDocumentSession, type DocumentSession, type Written } from '~/shared/editor/saving/documentSession'
import { createKeptStates, type KeptStates } from './history/keepStates'
import { keepPagePicture } from './keepPagePicture'

export type BuiltKind = 'website' | 'newsletter'

/** What an editor is told of the project that it shows. */
export type BuiltPlace = Omit<ProjectPlace, 'backHref'> & {
  /** Within another site nothing leads back. */
  backHref: string | null
  /** In place of a signed-in person. */
  accessToken?: string
}

export type StoredBuilt<Facts> = Stored<{ content: PagesWith<Facts> }>

export type OpenBuilt<Facts> = {
  id: string
  workspaceId: string
  isReadOnly: boolean
  pages: OpenPages<Facts>
  session: DocumentSession<PagesWith<Facts>>
  isStored: Observable<boolean>
  states: KeptStates
  setName: (name: string) => void
}

export const earlierVersion = text('builder:history.earlier', 'Earlier version')

type Rules<Facts> = {
  kind: BuiltKind
  isReadOnly: boolean
  accessToken?: string
  /** The content as it is stored. */
  write: (content: PagesWith<Facts>) => object
  /** What two people did since the same version; nothing where it can't be joined. */
  join: (
    ...versions: [base: PagesWith<Facts>, own: PagesWith<Facts>, theirs: PagesWith<Facts>]
  ) => PagesWith<Facts> | undefined
  readNewest: () => Promise<{ content: PagesWith<Facts>; version: number | null } | undefined>
  /** How wide its picture shows it. */
  width: number
  /** In which language it is read. */
  languageOf?: (content: PagesWith<Facts>) => string
}

/** A website or a mail for as long as it is open in this tab. */
export function openBuilt<Facts>(stored: StoredBuilt<Facts>, rules: Rules<Facts>): OpenBuilt<Facts> {
  const { project, content: opened, isNew = false, isKept } = stored
  const { id, workspace_id, folder_id } = project
  const { kind, isReadOnly, accessToken } = rules
  let name = project.name
  const pages = createOpenPages<Facts>(opened)
  const isStored = createObservable(!isNew)
  const firstPage = () => {
    const now = pages.read()
    const [page] = now.pages
    return page && { html: page.html, css: cssOfPage(now, page), language: rules.languageOf?.(now) }
  }
  const picture = keepPagePicture({ id, workspace_id, accessToken }, firstPage, rules.width)
  /** As it was when it was last the same here and in the store. */
  let base = opened
  /** The version that `rejoin` has brought in. */
  let joined: number | undefined

  async function write(content: PagesWith<Facts>, basedOn: number | null): Promise<Written> {
    // The row is made with the first save: what nobody wrote in leaves nothing behind.
    if (!isStored.get()) {
      await createDesignProject({ id, name, workspace_id, folder_id, project_type: kind })
      isStored.set(true)
    }
    const current_version = joined === undefined ? basedOn : Math.max(joined, basedOn ?? 0)
    const result = await saveDesign({ id, workspace_id, kind, current_version, accessToken }, rules.write(content))
    if (result.outcome === 'saved') base = content
    return result
  }

  /** A colleague has saved something else: that comes in, and one's own work stays. */
  async function rejoin(): Promise<boolean> {
    const newest = await rules.readNewest()
    if (!newest) return false
    if (joined !== undefined && newest.version === joined) return true
    const together = rules.join(base, pages.read(), newest.content)
    if (!together) return false
    base = newest.content
    joined = newest.version ?? undefined
    pages.takeOver(together)
    return true
  }

  const session = createDocumentSession<PagesWith<Facts>>({
    id,
    workspaceId: workspace_id,
    editorType: kind,
    version: project.current_version ?? null,
    isReadOnly,
    row: { name, folder_id },
    read: pages.read,
    replace: (next) => pages.replace(earlierVersion, next),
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
  return {
    id,
    workspaceId: workspace_id,
    isReadOnly,
    pages,
    session,
    isStored,
    states: createKeptStates({ id, pages, session }),
    setName: (next) => (name = next),
  }
}
