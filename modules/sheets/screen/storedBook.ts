import { folderToBeginIn } from '~/modules/create/services/projects/folderToBeginIn'
import { useQuery } from '@tanstack/react-query'
import { useSettledProject } from '~/modules/create/services/access/OpenProject'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import type { KeptBook } from '~/modules/sheets/book/openBook'
import type { Write } from '~/modules/sheets/model/openSheet'
import type { SpreadsheetData } from '~/modules/sheets/model/sheet'
import { dataOf, emptyBook } from '~/modules/sheets/model/storedData'
import type { Design } from '~/shared/drawing/stored/design'
import { findDraft } from '~/shared/editor/saving/drafts'

export type StoredBook = {
  project: Design
  data: SpreadsheetData
  changes?: Write[]
  /** Nothing of it is stored yet. */
  isNew?: boolean
  /** Opened from this browser: what is written there waits to be saved. */
  isKept?: boolean
}

/** The row of a workbook that has none, or whose row cannot be read just now. */
export const bookWithoutRow = (id: string, workspace_id: string, name: string): Design => ({
  id,
  name,
  workspace_id,
  folder_id: folderToBeginIn(),
  kind: 'sheet',
  project_type: 'sheet',
  updated_at: new Date().toISOString(),
  current_version: null,
  can_edit: true,
  can_export: true,
})

/** Work that was done without a connection, in a browser that was closed or reloaded since. */
async function readKept(id: string): Promise<StoredBook | null> {
  const draft = await findDraft<KeptBook>(id)
  if (!draft?.content.data || draft.editorType !== 'sheet') return null
  const { name = '' } = (draft.row ?? {}) as { name?: string }
  const row = bookWithoutRow(id, draft.tenantId, name)
  const { data, changes } = draft.content
  return {
    project: { ...row, current_version: draft.basedOn },
    data,
    changes,
    isNew: draft.basedOn === null,
    isKept: true,
  }
}

async function readBook(id: string, sheetName: string): Promise<StoredBook | null> {
  try {
    const project = await fetchDesignProject(id)
    if (project) {
      return { project, data: project.kind === 'sheet' ? dataOf(project, sheetName) : emptyBook() }
    }
    const kept = await readKept(id)
    return kept?.isNew ? kept : null
  } catch (error) {
    // Nothing else is thrown where no answer came.
    const kept = error instanceof TypeError ? await readKept(id) : null
    if (kept) return kept
    throw error
  }
}

/** A workbook as it is stored. It is read once each time: from then on the editor knows better than the store. */
export function useStoredBook(id: string, isBegun: boolean, sheetName: string) {
  const settled = useSettledProject(id)
  return useQuery({
    queryKey: ['opened-sheet', id],
    queryFn: () => readBook(id, sheetName),
    enabled: settled !== '' && !isBegun,
    networkMode: 'always',
    retry: (failures, error) => navigator.onLine && failures < 2 && error instanceof TypeError,
    staleTime: 'static',
    gcTime: 0,
    // It may hold a million cells: comparing them would take longer than reading.
    structuralSharing: false,
  })
}
