import type { Patches } from '~/modules/canvas/document/withFollowing'
import type { EditorState } from '~/modules/canvas/editor/editorState'
import type { StageView } from '~/modules/canvas/stage/stageView'
import type { Box, Point } from '~/shared/drawing/page/element'
import type { Colleague } from '~/shared/editor/together/Colleagues'
import type { SharedDocument } from '~/shared/editor/together/sharedDocument'
import { lockedElements } from './elementLocks'

/** What a page tells the others of its person, besides who it is. */
export type Place = {
  pageId: string
  /** On the page; nothing while the pointer is elsewhere. */
  pointer?: Point
  /** The part of the page that they see. */
  area: Box
  editingElementId?: string
  /** What they are moving, until it is in the design. */
  moved?: Patches
}

export type Present = { clientId: number; user: Colleague; place: Place }

/** More than these are shown where they were until the pointer lets go. */
const mostMoved = 100

/** Everybody else who has the design open, once for each of their pages. */
export const presentOthers = ({ awareness }: Pick<SharedDocument, 'awareness'>, userId: string): Present[] =>
  [...awareness.getStates()].flatMap(([clientId, { user, place }]) =>
    user && place && user.id !== userId ? [{ clientId, user, place }] : [],
  )

const editedElement = ({ editingId, shaping, cell }: EditorState) => editingId ?? shaping?.elementId ?? cell?.elementId

/** Shows the others what this person does, and keeps from them what a colleague is editing. Gives back how to stop. */
export function sharePresence(view: StageView, shared: SharedDocument, stage: HTMLElement, userId: string): () => void {
  const { design, preview } = view
  const { awareness } = shared
  let pointer: Point | undefined
  let moved: Patches | undefined
  let told = ''

  function tell(): void {
    const { pageId } = design.state.get()
    const { x, y, width, height } = design.camera.worldInView()
    const area = { x: Math.round(x), y: Math.round(y), width: Math.round(width), height: Math.round(height) }
    // Lines that follow are moved by nobody.
    const [held] = moved?.find(([id]) => design.store.find(id)?.type !== 'connector') ?? []
    const editingElementId = held ?? editedElement(design.state.get())
    const place: Place = { pageId, pointer, area, editingElementId, moved }
    const words = JSON.stringify(place)
    if (words === told) return
    told = words
    awareness.setLocalStateField('place', place)
  }

  function follow(): void {
    if (preview.isRunning()) {
      const shown = design.isReadOnly ? [] : preview.shown()
      moved = shown.length <= mostMoved ? shown : shown.slice(0, 1)
    } else if (moved) {
      const last = moved
      // The others see it there until it is really there.
      void shared.send().then(() => {
        if (moved === last) moved = undefined
        tell()
      })
    }
    tell()
  }

  const point = ({ clientX, clientY }: PointerEvent) => {
    const { x, y } = view.toWorld(clientX, clientY)
    pointer = { x: Math.round(x), y: Math.round(y) }
    tell()
  }
  const leave = () => {
    pointer = undefined
    tell()
  }
  const hold = () => {
    const collaborators = presentOthers(shared, userId).flatMap(({ user, place }) =>
      [place.editingElementId, ...(place.moved ?? []).map(([id]) => id)].map((editingElementId) => ({
        ...user,
        editingElementId,
      })),
    )
    const locks = lockedElements(collaborators, userId)
    if (JSON.stringify([...locks]) !== JSON.stringify([...design.held.get()])) design.held.set(locks)
  }

  const listening = new AbortController()
  stage.addEventListener('pointermove', point, { signal: listening.signal, passive: true })
  stage.addEventListener('pointerleave', leave, { signal: listening.signal })
  const stopFrames = view.onFrame(follow)
  awareness.on('change', hold)
  hold()
  return () => {
    listening.abort()
    stopFrames()
    awareness.off('change', hold)
    design.held.set(new Map())
  }
}
