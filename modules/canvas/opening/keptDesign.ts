import type { FoundProject } from '~/modules/create/services/access/storedProject'
import type { Design, DesignContent } from '~/shared/drawing/stored/design'
import { pagesOf } from '~/shared/drawing/stored/pagesOf'
import { loadDesign, type OpenedDesign } from '~/modules/create/services/store/useCanvasDesign'
import { findDraft } from '~/shared/editor/saving/drafts'

type KeptRow = Omit<Design, 'content' | 'pages_json'> & { region?: string; isNew?: boolean }

/** What is kept of a design in the browser beside its content, so that it opens without a connection. */
export function keptRow(design: Design, region: string | undefined, isNew: boolean): KeptRow {
  const { content: _, pages_json: __, ...row } = design
  return { ...row, region, isNew }
}

export type HeldDesign = Omit<OpenedDesign, 'design'>

/** Work that was done without a connection, in a browser that was closed or reloaded since. */
async function readKept(id: string): Promise<FoundProject<HeldDesign> | null> {
  const draft = await findDraft<DesignContent>(id)
  if (draft?.editorType !== 'design' || !draft.row) return null
  const { region, isNew, ...row } = draft.row as KeptRow
  const project = { ...row, content: draft.content, current_version: draft.basedOn }
  return { project, stored: { project, region, pages: pagesOf(project), isKept: true, isNew } }
}

/** A design as the editor opens it. */
export async function readEditedDesign(id: string): Promise<FoundProject<HeldDesign> | null> {
  try {
    const opened = await loadDesign(id)
    if (!opened) {
      const kept = await readKept(id)
      // One that was stored once and is not there any more was deleted, or is closed to this person.
      return kept?.stored?.isNew ? kept : null
    }
    const { design: project, ...held } = opened
    return { project, stored: { project, ...held } }
  } catch (error) {
    // Nothing else is thrown where no answer came.
    const kept = error instanceof TypeError ? await readKept(id) : null
    if (kept) return kept
    throw error
  }
}
