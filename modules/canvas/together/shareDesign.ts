import { openedPages } from '~/modules/canvas/document/designStore'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { actionsBetween } from '~/modules/canvas/history/undoSteps'
import type { DesignPage } from '~/modules/create/services/page/designPage'
import { contentOf, type DesignMetadata, metadataOf } from '~/modules/create/services/store/design'
import { loadDesign } from '~/modules/create/services/store/useCanvasDesign'
import { text } from '~/packages/core/text'
import type { Unsent } from '~/shared/editor/together/awaitCompany'
import { openSharedDocument } from '~/shared/editor/together/openSharedDocument'
import type { SharedDocument } from '~/shared/editor/together/sharedDocument'
import { bindDesign } from './bindDesign'
import { differingFields } from './sharedElement'
import { fillDesign } from './sharedPages'

const label = text('editor:history.restore', 'Restore changes')

export type Saved = { pages: DesignPage[]; metadata: DesignMetadata }

type Sharing = {
  designId: string
  design: OpenDesign
  /** As the design was when it was opened or saved last: what differs from it was done here since. */
  saved: Saved
  unsent?: Unsent
}

export type SharedDesign = { shared: SharedDocument; part: () => void }

/**
 * Brings the open design together with what colleagues see. Its own changes that are in no version yet stay, on top of
 * theirs. Nothing where the design cannot be read.
 */
export async function shareDesign({ designId, design, saved, unsent }: Sharing): Promise<SharedDesign | undefined> {
  const { store, metadata, isReadOnly } = design
  const stored = await loadDesign(designId)
  if (!stored) return undefined
  const content = { pages: openedPages(stored.pages), metadata: metadataOf(contentOf(stored.design)) }
  const shared = await openSharedDocument({
    id: designId,
    version: stored.design.current_version ?? null,
    isReadOnly,
    unsent,
    fill: (ydoc) => fillDesign(ydoc, content),
  })
  const actions = isReadOnly ? [] : actionsBetween(saved.pages, store.pages.get())
  const known = isReadOnly ? undefined : differingFields(saved.metadata, metadata.get())
  const part = bindDesign(design, shared.ydoc, designId)
  // What a save has brought to the others already is there.
  const missing = actions.filter(
    (action) =>
      !(action.type === 'ADD_ELEMENT' && action.elements.some(({ id }) => store.find(id))) &&
      !(action.type === 'ADD_PAGE' && store.page(action.page.id)),
  )
  if (missing.length) store.applyChange({ label, actions: missing }, 'undo')
  if (known) design.setMetadata({ ...metadata.get(), ...known })
  // Whoever comes next begins with the same.
  void shared.send()
  return { shared, part }
}
