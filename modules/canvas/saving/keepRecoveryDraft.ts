import type { DesignPage } from '~/modules/create/services/page/designPage'
import { editorSessionId } from '~/modules/canvas/document/editorSessionId'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import type { DesignMetadata } from '~/modules/create/services/store/design'
import { type CanvasRecoveryDraft, findRecoveryDraft, removeRecoveryDraft, writeRecoveryDraft } from './recoveryDraft'

const pause = 500
const lockOf = (session: string) => `canvas-session-${session}`

type Stored = { pages: DesignPage[]; designMetadata: DesignMetadata }

const isSame = ({ pages, designMetadata }: CanvasRecoveryDraft, stored: Stored) =>
  JSON.stringify([pages, designMetadata ?? stored.designMetadata]) ===
  JSON.stringify([stored.pages, stored.designMetadata])

/** A draft that a tab still works on is no lost work, and neither is one that was saved after all. */
export async function findLostDraft(designId: string, stored: Stored): Promise<CanvasRecoveryDraft | undefined> {
  const draft = findRecoveryDraft(designId)
  if (!draft || isSame(draft, stored)) return undefined
  const { held = [] } = (await navigator.locks?.query()) ?? {}
  return held.some(({ name }) => name === lockOf(draft.session)) ? undefined : draft
}

/**
 * Writes down unsaved changes shortly after each, and forgets them when they are saved. Gives back how to stop. Another
 * tab can tell by the lock that this one is still open.
 */
export function keepRecoveryDraft(design: OpenDesign, designId: string, basedOn: () => number | null): () => void {
  // A tab may open a design again and again, and a copied tab has the same name.
  const session = `${editorSessionId()}/${crypto.randomUUID()}`
  const closing = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  let wasDirty = false

  function write(): void {
    clearTimeout(timer)
    timer = undefined
    if (!design.persistence.state.get().isDirty) return
    writeRecoveryDraft(designId, {
      session,
      basedOn: basedOn(),
      pages: design.store.pages.get(),
      designMetadata: design.metadata.get(),
    })
  }

  function follow(): void {
    const { isDirty } = design.persistence.state.get()
    if (isDirty) timer ??= setTimeout(write, pause)
    else if (wasDirty) {
      clearTimeout(timer)
      timer = undefined
      removeRecoveryDraft(designId)
    }
    wasDirty = isDirty
  }

  const hold = () => new Promise<void>((resolve) => closing.signal.addEventListener('abort', () => resolve()))
  void navigator.locks?.request(lockOf(session), { ifAvailable: true }, hold)
  const stopFollowing = design.persistence.state.subscribe(follow)
  window.addEventListener('pagehide', write, { signal: closing.signal })
  return () => {
    stopFollowing()
    write()
    closing.abort()
  }
}
