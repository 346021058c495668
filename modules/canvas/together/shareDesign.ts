import { openedPages } from '~/modules/canvas/document/designStore'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { actionsBetween } from '~/modules/canvas/history/undoSteps'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { singleRules, togetherAgain } from '~/shared/drawing/permissions/singleRules'
import { contentOf, type Design, type DesignMetadata, metadataOf } from '~/shared/drawing/stored/design'
import { openDrawings } from '~/shared/drawing/stored/openDrawings'
import { pagesOf } from '~/shared/drawing/stored/pagesOf'
import { loadDesign, type OpenedDesign } from '~/modules/create/services/store/useCanvasDesign'
import { findVersion, readVersion } from '~/shared/editor/versions/versionsData'
import { designForm } from '~/packages/core/designs/sharedDesign'
import { text } from '~/packages/core/text'
import { askRelay } from '~/shared/editor/together/askRelay'
import type { Unsent } from '~/shared/editor/together/awaitCompany'
import { openSharedDocument } from '~/shared/editor/together/openSharedDocument'
import { goesOn, type SharedDocument } from '~/shared/editor/together/sharedDocument'
import { bindDesign } from './bindDesign'
import { agreedPages, joinPages } from './joinPages'
import { differingFields } from './differingFields'
import { followWritten, tellOfLost, writtenBetween } from './lostWork'
import { fillDesign } from './sharedPages'

const label = text('editor:history.restore', 'Restore changes')

export type Saved = { pages: DesignPage[]; metadata: DesignMetadata }

type Sharing = {
  designId: string
  design: OpenDesign
  /** The stored version that the open design goes on from. */
  version: number | null
  /**
   * The design before the changes that are in no version yet, where that is known here; `isGoingOn` says that what a closed
   * browser had written is shared already.
   */
  basis: (isGoingOn: boolean) => Saved | undefined
  isGuest?: boolean
  unsent?: Unsent
  /** What all were writing in together until now: others go on from the same unsaved work. */
  former?: SharedDocument
}

export type SharedDesign = { shared: SharedDocument; part: () => void }

/** Nothing without a connection, where the browser's own copy of what was written together is enough. */
async function readStored(designId: string, unsent: Unsent | undefined): Promise<OpenedDesign | undefined> {
  try {
    const stored = await loadDesign(designId)
    if (stored) return stored
  } catch (error) {
    if (unsent?.whole && error instanceof TypeError) return undefined
    throw error
  }
  throw new Error('The design is not there any more')
}

async function readBasis(design: Design, versionNumber: number): Promise<Saved> {
  const version = await findVersion(design.id, versionNumber)
  if (!version) throw new Error('The version that this work began with is not there any more')
  const content = await readVersion<Design['content']>(version)
  const metadata = metadataOf(content ?? {})
  return { pages: openedPages(await openDrawings(pagesOf({ ...design, content }), metadata)), metadata }
}

const [pause, longestWait] = [300, 8000]

/** One page brings along what all had written. The others follow it, or each would add the same. */
async function letOneBegin(designId: string, { awareness, ydoc, log }: SharedDocument): Promise<void> {
  const writing = [...awareness.states].filter(([, state]) => !state.isReadOnly).map(([clientId]) => clientId)
  if (writing.every((clientId) => clientId >= ydoc.clientID)) return
  const end = Date.now() + longestWait
  while (Date.now() < end) {
    // oxlint-disable-next-line no-await-in-loop -- each look comes after a pause
    const found = await askRelay({ action: 'sync', designId, form: designForm })
    if (typeof found !== 'object' || (found.log && found.log !== log)) return
    // oxlint-disable-next-line no-await-in-loop
    await new Promise((resolve) => setTimeout(resolve, pause))
  }
}

/**
 * Brings the open design together with what colleagues see. Its own changes that are in no version yet stay, on top of
 * theirs.
 */
export async function shareDesign({
  designId,
  design,
  version,
  basis,
  isGuest,
  unsent,
  former,
}: Sharing): Promise<SharedDesign> {
  const { store, metadata, isReadOnly } = design
  if (former && !isReadOnly) await letOneBegin(designId, former)
  const stored = await readStored(designId, unsent)
  const shared = await openSharedDocument({
    id: designId,
    form: designForm,
    version: stored ? (stored.design.current_version ?? null) : version,
    isReadOnly,
    isGuest,
    unsent,
    fill(ydoc) {
      if (!stored) throw new Error('The stored design could not be read')
      fillDesign(ydoc, { pages: openedPages(stored.pages), metadata: metadataOf(contentOf(stored.design)) })
    },
  })
  try {
    let before = isReadOnly ? undefined : basis(!!unsent && goesOn(unsent.log, shared.log))
    if (!isReadOnly && !before && stored) before = await readBasis(stored.design, version ?? 0)
    const own = { pages: store.pages.get(), metadata: metadata.get() }
    const written = isReadOnly ? undefined : followWritten(design, () => !shared.unsent())
    const unbind = bindDesign(design, shared.ydoc, designId, written)
    const part = () => {
      written?.stop()
      unbind()
    }
    if (before) {
      const theirs = store.pages.get()
      const storedPages = former && stored && openedPages(stored.pages)
      const ours = storedPages ? joinPages(before.pages, own.pages, storedPages) : own.pages
      const start = storedPages ? agreedPages(storedPages, ours, theirs) : before.pages
      const actions = actionsBetween(theirs, joinPages(start, ours, theirs))
      if (actions.length) store.applyChange({ label, actions }, 'undo')
      const changed = differingFields(singleRules(before.metadata), singleRules(own.metadata))
      if (changed) design.setMetadata(togetherAgain({ ...singleRules(metadata.get()), ...changed }))
      tellOfLost(design, writtenBetween(before.pages, own.pages), own.pages, store.pages.get())
    }
    // Whoever comes next begins with the same.
    void shared.send()
    return { shared, part }
  } catch (error) {
    shared.awareness.destroy()
    throw error
  }
}
