/*
 * Shows colleagues over the stage and lets the person follow one of them. React renders the marks
 * only when somebody comes, goes or changes page; their positions are written straight into the
 * DOM on each frame of the view, from presence read anew. Both paths listen to the awareness of
 * the shared document. Marks and presence meet through the `data-client` attribute. Following is a
 * separate effect that moves the view whenever presence changes, until the person acts.
 */
import { MousePointer2, X } from 'lucide-react'
import { useEffect, useLayoutEffect, useRef, useState, useSyncExternalStore } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { drawMark, hideMark } from '~/modules/canvas/stage/overlays/drawMark'
import { frameOf, outlineOf } from '~/modules/canvas/stage/overlays/selectionShape'
import { useUserId } from '~/packages/core/identity/useUserId'
import { usePart } from '~/shared/editor/observable'
import type { SharedDocument } from '~/shared/editor/together/sharedDocument'
import { CollaboratorPill } from './CollaboratorPill'
import { type Present, presentOthers, sharePresence } from './presence'

/** Who is here, drawn again when somebody comes, goes or turns to another page; where they point changes all the time. */
function usePeople(shared: SharedDocument, userId: string): Present[] {
  // `useSyncExternalStore` compares snapshots by identity, so the same array has to be given back
  // while nothing that matters has changed; a new one at every call would render without end.
  const kept = useRef<{ words: string; people: Present[] }>({ words: '', people: [] })
  return useSyncExternalStore(
    (wake) => {
      shared.awareness.on('change', wake)
      return () => shared.awareness.off('change', wake)
    },
    () => {
      const people = presentOthers(shared, userId)
      // A pointer that moves from 10, 10 to 20, 20 leaves these words alike, so nothing renders.
      // It also means that in the list given back, everything in `place` but the page may be out
      // of date; whoever needs pointers or areas must ask `presentOthers` again.
      const words = JSON.stringify(people.map(({ clientId, user, place }) => [clientId, user, place.pageId]))
      if (words !== kept.current.words) kept.current = { words, people }
      return kept.current.people
    },
  )
}

/** Pointers and names of colleagues, rings around what they edit, and those who are on other pages. */
export function ColleaguesOnStage({ shared }: { shared: SharedDocument }) {
  const { t } = useTranslation('editor')
  const { design, view, handleSelectPage } = useCanvasEditor()
  const userId = useUserId()
  const people = usePeople(shared, userId)
  const pageId = usePart(design.state, (now) => now.pageId)
  const layer = useRef<HTMLDivElement>(null)
  const [followedId, setFollowedId] = useState<number>()
  // Looked up at each render, so the button for following goes as soon as the person is no longer
  // in the list.
  const followed = people.find(({ clientId }) => clientId === followedId)

  // What `sharePresence` gives back is the cleanup of this effect, so sharing ends when the view,
  // document or user changes.
  useEffect(() => {
    const stage = layer.current?.closest<HTMLElement>('[data-stage-area]')
    return stage ? sharePresence(view, shared, stage, userId) : undefined
  }, [view, shared, userId])

  useLayoutEffect(() => {
    const { theirPreview, invalidate } = view
    const place = () => {
      // Page and presence are both read at the time of the frame, since the rendered list does not
      // follow pointers.
      const others = presentOthers(shared, userId).filter((other) => other.place.pageId === design.state.get().pageId)
      const moved = others.flatMap((other) => other.place.moved ?? [])
      // The preview is set before any frame is measured below, because `frameOf` is given that
      // same preview.
      if (moved.length) theirPreview.present(moved)
      else if (theirPreview.isRunning()) theirPreview.clear()
      // Each person on this page has three nodes: a path for the ring, a tag with the name and a
      // pointer. Dataset values are strings, which is why the client id is turned into one. A node
      // whose person has left the page finds nobody, gets neither pointer nor frame, and is hidden
      // until React removes it.
      for (const node of layer.current?.querySelectorAll<HTMLElement | SVGElement>('[data-client]') ?? []) {
        const other = others.find(({ clientId }) => String(clientId) === node.dataset.client)
        const { pointer, editingElementId: editedId } = other?.place ?? {}
        const frame = editedId ? frameOf(view, editedId, theirPreview) : undefined
        if (node instanceof SVGPathElement) drawMark(node, outlineOf(frame))
        if (!(node instanceof HTMLElement)) continue
        if (node.dataset.mark === 'name') {
          hideMark(node, !frame)
          // Moves the tag to the origin of the frame and then up by its own height: with f at 80
          // and a tag 16px high, it is shifted down by 64px.
          if (frame) node.style.transform = `translate(${frame.matrix.e}px, ${frame.matrix.f}px) translateY(-100%)`
        } else {
          hideMark(node, !pointer)
          if (!pointer) continue
          // Pointers are shared in page coordinates, so everyone places them through their own
          // camera, whatever their zoom.
          const { x, y } = design.camera.worldToScreen(pointer.x, pointer.y)
          node.style.transform = `translate(${x}px, ${y}px)`
        }
      }
    }
    // A change of presence only asks for a new frame; `place` does the drawing when that frame
    // comes.
    shared.awareness.on('change', invalidate)
    const stop = view.onFrame(place)
    return () => {
      stop()
      shared.awareness.off('change', invalidate)
      theirPreview.clear()
    }
  }, [view, shared, design, userId, people])

  // Goes along with somebody until the person moves on their own.
  useEffect(() => {
    if (followedId === undefined) return undefined
    const follow = () => {
      const there = presentOthers(shared, userId).find(({ clientId }) => clientId === followedId)
      if (!there) return setFollowedId(undefined)
      // The page is turned before the view is focused, as the area belongs to the page the other
      // person is on.
      if (there.place.pageId !== design.state.get().pageId) handleSelectPage(there.place.pageId)
      return view.focus(there.place.area)
    }
    const stopFollowing = () => setFollowedId(undefined)
    const moving = new AbortController()
    // Listening in the capture phase hears the person even where a handler further down stops the
    // event. The press that starts the following does not end it, since `pointerdown` is over
    // before the click sets the id and these listeners are added.
    for (const sign of ['pointerdown', 'wheel', 'keydown']) {
      addEventListener(sign, stopFollowing, { signal: moving.signal, capture: true, passive: true })
    }
    // Goes there at once instead of waiting for the other person's next change.
    follow()
    shared.awareness.on('change', follow)
    return () => {
      moving.abort()
      shared.awareness.off('change', follow)
    }
  }, [followedId, shared, design, view, userId, handleSelectPage])

  const here = people.filter(({ place }) => place.pageId === pageId)
  const elsewhere = people.filter(({ place }) => place.pageId !== pageId)
  return (
    <div ref={layer} dir="ltr" className="pointer-events-none absolute inset-0 z-sticky overflow-hidden">
      <svg className="absolute inset-0 size-full fill-none stroke-2" aria-hidden="true">
        {here.map(({ clientId, user }) => (
          <path key={clientId} data-client={clientId} style={{ stroke: user.color }} />
        ))}
      </svg>
      {here.map(({ clientId, user }) => (
        <span
          key={clientId}
          hidden
          data-client={clientId}
          data-mark="name"
          style={{ backgroundColor: user.color }}
          className="absolute -top-1 left-0 rounded-sm px-1.5 py-0.5 text-2xs font-medium text-white"
        >
          {user.name}
        </span>
      ))}
      {here.map(({ clientId, user }) => (
        <div key={clientId} hidden data-client={clientId} aria-hidden className="absolute top-0 left-0">
          <MousePointer2 size={18} className="fill-current stroke-card" style={{ color: user.color }} />
          <span
            style={{ backgroundColor: user.color }}
            className="ms-3 block w-max rounded-sm px-1.5 py-0.5 text-2xs font-medium text-white shadow-sm"
          >
            {user.name}
          </span>
        </div>
      ))}
      <div className="absolute end-3 top-3 grid justify-items-end gap-1.5">
        {followed && (
          <button
            type="button"
            onClick={() => setFollowedId(undefined)}
            style={{ backgroundColor: followed.user.color }}
            className="pointer-events-auto flex h-8 items-center gap-1.5 rounded-full px-3 text-xs font-medium text-white shadow-sm"
          >
            {t('collaboration.following', 'Following {{name}}', { name: followed.user.name })}
            <X size={14} aria-hidden />
          </button>
        )}
        {elsewhere
          .filter((other) => other !== followed)
          .map(({ clientId, user, place }) => (
            <CollaboratorPill
              key={clientId}
              collaborator={user}
              pageName={design.store.page(place.pageId)?.name ?? ''}
              onClick={() => setFollowedId(clientId)}
            />
          ))}
      </div>
    </div>
  )
}
