import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import type { Saved, SharedDesign } from '~/modules/canvas/together/shareDesign'
import type { DocumentSession } from '~/shared/editor/saving/documentSession'
import type { Observable } from '~/shared/editor/observable'
import { awaitCompany, type Unsent } from '~/shared/editor/together/awaitCompany'
import type { SharedDocument } from '~/shared/editor/together/sharedDocument'

type Meeting = {
  designId: string
  design: OpenDesign
  session: Pick<DocumentSession<never>, 'saveDocument' | 'share'>
  saved: () => Saved
  /** Set for as long as the design is shared. */
  together: Observable<SharedDocument | undefined>
  /** The person may no longer do what they could when the design was opened. */
  onRefused: () => void
}

const pause = 5000

/** Shares the design once somebody else has it open. Whoever works alone loads nothing of this. Gives back how to leave. */
export function meetColleagues({ designId, design, session, saved, together, onRefused }: Meeting): () => void {
  let isOver = false
  let current: SharedDesign | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let stopWaiting: () => Promise<void>

  async function share(unsent?: Unsent): Promise<boolean> {
    const { shareDesign } = await import('~/modules/canvas/together/shareDesign')
    const next = await shareDesign({ designId, design, saved: saved(), unsent })
    if (isOver || !next) {
      next?.part()
      return false
    }
    current?.part()
    current = next
    next.shared.isRefused.subscribe(onRefused)
    session.share(next.shared, () => share().catch(() => false))
    together.set(next.shared)
    return true
  }

  function wait(): void {
    stopWaiting = awaitCompany(designId, async (unsent) => {
      await stopWaiting()
      // What is being saved just now is done first.
      await session.saveDocument('autosave')
      const isShared = await share(unsent).catch((error: unknown) => {
        console.warn('The design could not be shared with those who have it open', error)
        return false
      })
      if (!isShared && !isOver) timer = setTimeout(wait, pause)
    })
  }
  wait()
  return () => {
    isOver = true
    clearTimeout(timer)
    void stopWaiting()
    current?.part()
    together.set(undefined)
  }
}
