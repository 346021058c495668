import { folderToBeginIn } from '~/modules/create/services/projects/folderToBeginIn'
import { useQuery } from '@tanstack/react-query'
import { useSettledProject } from '~/modules/create/services/access/OpenProject'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import type { PagesWith } from '~/shared/builder/pages/openPages'
import type { Design } from '~/shared/drawing/stored/design'
import { findDraft } from '~/shared/editor/saving/drafts'
import type { BuiltKind, StoredBuilt } from './openBuilt'

/** The row of a project that has none, or whose row cannot be read just now. */
export const builtWithoutRow = (kind: BuiltKind, id: string, workspace_id: string, name: string): Design => ({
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

/** Work that this browser has kept of what was never stored, or can't be read without a connection. */
async function readKept<Facts>(kind: BuiltKind, id: string): Promise<StoredBuilt<Facts> | null> {
  const draft = await findDraft<PagesWith<Facts>>(id)
  if (draft?.editorType !== kind) return null
  const { name = '' } = (draft.row ?? {}) as { name?: string }
  const project = { ...builtWithoutRow(kind, id, draft.tenantId, name), current_version: draft.basedOn }
  return { project, content: draft.content, isNew: draft.basedOn === null, isKept: true }
}

type ContentOf<Facts> = (project: Pick<Design, 'content'>) => PagesWith<Facts>

async function load<Facts>(
  kind: BuiltKind,
  id: string,
  contentOf: ContentOf<Facts>,
): Promise<StoredBuilt<Facts> | null> {
  try {
    const project = await fetchDesignProject(id)
    if (project) return { project, content: contentOf(project) }
    const kept = await readKept<Facts>(kind, id)
    return kept?.isNew ? kept : null
  } catch (error) {
    // Nothing else is thrown where no answer came.
    const kept = error instanceof TypeError ? await readKept<Facts>(kind, id) : null
    if (kept) return kept
    throw error
  }
}

/** A project as it is stored. It is read once each time: from then on the editor knows better than the store. */
export function useStoredBuilt<Facts>(kind: BuiltKind, id: string, isBegun: boolean, contentOf: ContentOf<Facts>) {
  const settled = useSettledProject(id)
  return useQuery({
    queryKey: ['opened-built', kind, id],
    queryFn: () => load(kind, id, contentOf),
    enabled: settled !== '' && !isBegun,
    networkMode: 'always',
    retry: (failures, error) => navigator.onLine && failures < 2 && error instanceof TypeError,
    staleTime: 'static',
    gcTime: 0,
    structuralSharing: false,
  })
}
