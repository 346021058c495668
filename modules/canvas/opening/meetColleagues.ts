import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import type { Saved, SharedDesign } from '~/modules/canvas/together/shareDesign'
import type { DocumentSession } from '~/shared/editor/saving/documentSession'
import type { Observable } from '~/shared/editor/observable'
import { awaitCompany, type Unsent } from '~/shared/editor/together/awaitCompany'
import type { SharedDocument } from '~/shared/editor/together/sharedDocument'

type Meeting = {
  designId: string
  design: OpenDesign
  session: Pick<DocumentSession<never>, 'saveDocument' | 'share' | 'version'>
  basis: (isGoingOn: boolean) => Saved | undefined
  /** Set for as long as the design is shared. */
  together: Observable<SharedDocument | undefined>
  isGuest: boolean
  /** The person may no longer do what they could when the design was opened. */
  onRefused: () => void
}

export type Company = {
  /** Goes on with what is stored by now, together with whoever else has the design open. Says whether that could be done. */
  rejoin: () => Promise<boolean>
  /** Ends with the joining that is under way. */
  joined: () => Promise<void>
  leave: () => void
}

const pause = 5000
/** Before it is tried once more to go on with others. A busy server may not have answered. */
const pauses = [1000, 4000, 0]

/** Shares the design once somebody else has it open. Whoever works alone loads nothing of this. */
export function meetColleagues({ designId, design, session, basis, together, isGuest, onRefused }: Meeting): Company {
  let isOver = false
  let current: SharedDesign | undefined
  let sharing: Promise<boolean> | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let stopWaiting: () => Promise<void> = async () => {}
  /** What a closed browser had written and could not send. */
  let unsent: Unsent | undefined

  async function share(): Promise<boolean> {
    try {
      const { shareDesign } = await import('~/modules/canvas/together/shareDesign')
      const former = current?.shared
      const next = await shareDesign({ designId, design, version: session.version(), basis, isGuest, unsent, former })
      if (isOver) {
        next.part()
        next.shared.awareness.destroy()
        return false
      }
      unsent = undefined
      current?.part()
      current = next
      next.shared.isRefused.subscribe(onRefused)
      session.share(next.shared)
      together.set(next.shared)
      return true
    } catch (error) {
      console.warn('The design could not be shared with those who have it open', error)
      return false
    }
  }
  const shareOnce = () => (sharing ??= share().finally(() => (sharing = undefined)))

  function wait(): void {
    clearTimeout(timer)
    if (isOver || current) return
    void stopWaiting()
    const meet = async (found?: Unsent) => {
      unsent ??= found
      await stopWaiting()
      // What is being saved just now is done first.
      await session.saveDocument('autosave')
      if (!current && !(await shareOnce())) timer = setTimeout(wait, pause)
    }
    stopWaiting = awaitCompany(designId, meet, onRefused)
  }
  wait()
  return {
    async rejoin() {
      await stopWaiting()
      for (const time of pauses) {
        // oxlint-disable-next-line no-await-in-loop -- each try comes after a pause
        if (await shareOnce()) return true
        if (isOver) return false
        // oxlint-disable-next-line no-await-in-loop
        await new Promise((resolve) => setTimeout(resolve, time))
      }
      wait()
      return false
    },
    async joined() {
      await sharing
    },
    leave() {
      isOver = true
      clearTimeout(timer)
      void stopWaiting()
      current?.part()
      together.set(undefined)
    },
  }
}
