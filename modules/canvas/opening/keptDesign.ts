import { useQuery } from '@tanstack/react-query'
import { useSettledProject } from '~/modules/create/services/access/storedProject'
import type { Design, DesignContent } from '~/shared/drawing/stored/design'
import { pagesOf } from '~/shared/drawing/stored/pagesOf'
import { loadDesign, type OpenedDesign } from '~/modules/create/services/store/useCanvasDesign'
import { findDraft } from '~/shared/editor/saving/drafts'

type KeptRow = Omit<Design, 'content' | 'pages_json'> & { region?: string }

/** What is kept of a design in the browser beside its content, so that it opens without a connection. */
export function keptRow(design: Design, region: string | undefined): KeptRow {
  const { content: _, pages_json: __, ...row } = design
  return { ...row, region }
}

type EditedDesign = OpenedDesign & { isKept?: boolean }

/** Work that was done without a connection, in a browser that was closed or reloaded since. */
async function readKept(id: string): Promise<EditedDesign | undefined> {
  const draft = await findDraft<DesignContent>(id)
  if (draft?.editorType !== 'design' || !draft.row) return undefined
  const { region, ...row } = draft.row as KeptRow
  const design = { ...row, content: draft.content, current_version: draft.basedOn }
  return { design, region, pages: pagesOf(design), isKept: true }
}

async function readEdited(id: string): Promise<EditedDesign | null> {
  try {
    return await loadDesign(id)
  } catch (error) {
    // Nothing else is thrown where no answer came.
    const kept = error instanceof TypeError ? await readKept(id) : undefined
    if (kept) return kept
    throw error
  }
}

/** The design that the editor opens. It is read once each time: from then on the editor knows better than the store. */
export function useEditedDesign(id: string) {
  const settled = useSettledProject(id)
  return useQuery({
    queryKey: ['canvas-design', id],
    queryFn: () => readEdited(id),
    enabled: settled !== '',
    networkMode: 'always',
    retry: (failures, error) => navigator.onLine && failures < 2 && error instanceof TypeError,
    staleTime: 'static',
    gcTime: 0,
  })
}
