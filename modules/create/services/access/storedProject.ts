import { useQuery, type UseQueryResult } from '@tanstack/react-query'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { asProjectKind, type ProjectKind } from '~/shared/editor/projects/projectKinds'
import { folderToBeginIn } from '~/shared/editor/projects/folderToBeginIn'
import type { Design } from '~/shared/drawing/stored/design'
import { findDraft } from '~/shared/editor/saving/drafts'
import { useSavedId } from '~/shared/editor/saving/lastSaves'

/** A project with what its editor opens. */
export type Stored<Held> = Held & {
  project: Design
  /** Nothing of it is stored yet. */
  isNew?: boolean
  /** Opened from this browser: the work there waits to be saved. */
  isKept?: boolean
}

/** One of another kind comes without what it holds: its own editor reads that. */
export type FoundProject<Held> = { project: Design; stored?: Stored<Held> }

/** Finds a project with what it holds; null where there is none that this person may open. */
export type ReadProject<Held> = (id: string) => Promise<FoundProject<Held> | null>

/** The row of a project that has none, or whose row cannot be read just now. */
export const projectWithoutRow = (kind: ProjectKind, id: string, workspace_id: string, name: string): Design => ({
  id,
  name,
  workspace_id,
  folder_id: folderToBeginIn(),
  kind,
  project_type: kind,
  updated_at: new Date().toISOString(),
  current_version: null,
  can_edit: true,
  can_export: true,
})

type Rules<Held, Kept> = {
  kind: ProjectKind
  /** Nothing where it cannot be read: an empty one never opens in its place. */
  read: (project: Design) => Held | undefined
  /** The same of unsaved work, as the editor had it open. */
  readKept: (content: Kept) => Held | undefined
  fetch?: (id: string) => Promise<Design | null>
}

/** How projects of one kind are read: as they are stored or, where that is all there is, as this browser has kept them. */
export function projectReader<Held, Kept>(rules: Rules<Held, Kept>): ReadProject<Held> {
  const { kind, read, readKept, fetch = fetchDesignProject } = rules

  async function findKept(id: string) {
    const draft = await findDraft<Kept & { name?: string }>(id)
    const held = draft?.editorType === kind ? readKept(draft.content) : undefined
    if (!draft || !held) return null
    const row = { name: draft.content.name ?? '', ...(draft.row as Partial<Design> | undefined) }
    const begun = projectWithoutRow(kind, id, draft.tenantId, row.name)
    const project = { ...begun, ...row, current_version: draft.basedOn }
    return { project, stored: { ...held, project, isNew: draft.basedOn === null, isKept: true } }
  }

  function readStored(project: Design): Held {
    try {
      const held = read(project)
      if (held) return held
    } catch (cause) {
      throw new Error('The content of this project is damaged', { cause })
    }
    throw new Error(`This project holds no ${kind}`)
  }

  return async (id) => {
    let project: Design | null
    try {
      project = await fetch(id)
    } catch (error) {
      // Nothing else is thrown where no answer came.
      const kept = error instanceof TypeError ? await findKept(id) : null
      if (kept) return kept
      throw error
    }
    if (!project) {
      const kept = await findKept(id)
      // One that was stored once and is not there any more was deleted, or is closed to this person.
      return kept?.stored.isNew ? kept : null
    }
    return asProjectKind(project.kind) === kind ? { project, stored: { ...readStored(project), project } } : { project }
  }
}

/** A project with what it holds. It is read once each time: from then on the editor knows better than the store. */
export function useStoredProject<Held>(
  id: string,
  kind: ProjectKind,
  read: ReadProject<Held>,
  isBegun = false,
): UseQueryResult<FoundProject<Held> | null> {
  const settled = useSavedId(id)
  return useQuery({
    // An editor that leads on to another one has read only that it is not its own.
    queryKey: ['opened-project', id, kind],
    queryFn: () => read(id),
    enabled: settled !== '' && !isBegun,
    networkMode: 'always',
    retry: (failures, error) => navigator.onLine && failures < 2 && error instanceof TypeError,
    staleTime: 'static',
    gcTime: 0,
    // What it holds may be large: comparing it would take longer than reading.
    structuralSharing: false,
  })
}
