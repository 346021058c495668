import { useEffect, useRef } from 'react'
import { toolAfter, whiteboardKeys } from '~/modules/canvas/whiteboard/whiteboardKeys'
import { goIn, goOut, isOpenContainer, isScreen } from '~/modules/canvas/stage/targets'
import type { EditorKey } from '~/shared/editor/frame/useEditorKeys'
import { useCanvasEditor } from './CanvasEditorContext'
import { openFind } from './panels/openFind'
import { createNudge } from './createNudge'
import type { SelectionActions } from './selectionActions'
import { toolsFor } from './toolbar/toolGroups'
import { zoomStep } from './ZoomControl'

const arrows: Record<string, [number, number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/** The keys of the stage. */
export function useCanvasKeys(actions: SelectionActions): EditorKey[] {
  const editor = useCanvasEditor()
  const { design, view } = editor
  const { camera, state, store } = design
  const nudge = useRef<ReturnType<typeof createNudge>>(undefined)
  useEffect(() => {
    nudge.current = createNudge(view)
    return () => nudge.current?.stop()
  }, [view])

  const hasChosen = () => state.get().selectedIds.length > 0
  const isArrow = ({ key, ctrlKey, metaKey }: KeyboardEvent) => key in arrows && !ctrlKey && !metaKey

  function move({ key, shiftKey }: KeyboardEvent): boolean {
    const [x, y] = arrows[key] ?? [0, 0]
    const step = shiftKey ? 10 : 1
    if (view.pointEditing) view.pointEditing.move({ x: x * step, y: y * step })
    else if (hasChosen()) nudge.current?.by({ x: x * step, y: y * step })
    return hasChosen()
  }

  /** A control that was reached by keys takes it itself. */
  function enter({ target }: KeyboardEvent): boolean {
    if (target instanceof Element && target.matches('button:focus-visible, a:focus-visible')) return false
    const { tool, selectedIds, pageId } = state.get()
    const [first] = selectedIds
    if (tool === 'pen') design.update({ tool: 'select' })
    else if (first && isOpenContainer(store.find(first))) goIn(design, [first])
    else if (first && isScreen(design, store.find(first))) design.select(store.memberIds(pageId, first).slice(0, 1))
    else if (first) goIn(design, [...store.memberIds(pageId, first).slice(0, 1), first])
    return tool === 'pen' || !!first
  }

  /** Elsewhere on the screen it goes from field to field. */
  function tab({ target, shiftKey }: KeyboardEvent): boolean {
    const isOnStage = target === document.body || (target instanceof Element && target.matches('[role="application"]'))
    const step = shiftKey ? -1 : 1
    if (isOnStage && view.pointEditing) view.pointEditing.chooseNext(step)
    else if (isOnStage && hasChosen()) actions.chooseNext(step)
    return isOnStage && hasChosen()
  }

  function remove(): void {
    if (view.takeBackPoint) view.takeBackPoint()
    else if (view.pointEditing) view.pointEditing.remove()
    else void actions.remove()
  }

  const always = (keys: string, run: () => void) => ({ keys, run, isAlways: true })
  return [
    ...(editor.isWhiteboard ? whiteboardKeys(editor) : []),
    always('⌘+', () => camera.zoomTo(zoomStep(camera.zoom, 1))),
    always('⌘=', () => camera.zoomTo(zoomStep(camera.zoom, 1))),
    always('⌘-', () => camera.zoomTo(zoomStep(camera.zoom, -1))),
    always('⌘0', () => camera.zoomTo(1)),
    always('⌘F', () => openFind(design)),
    { keys: isArrow, run: move },
    { keys: ({ key }) => key === 'Escape', run: () => goOut(design) },
    { keys: ({ key }) => key === 'Enter', run: enter },
    { keys: ({ key }) => key === 'Tab', run: tab },
    // On many keyboards Shift turns a digit into a sign.
    { keys: ({ shiftKey, code }) => shiftKey && code === 'Digit1', run: view.fit },
    { keys: ({ shiftKey, code }) => shiftKey && code === 'Digit2', run: view.fitSelection },
    { keys: '⌘A', run: actions.chooseAll },
    { keys: '⌘D', run: actions.duplicate },
    { keys: '⌘G', run: actions.group },
    { keys: '⌘⇧G', run: actions.ungroup },
    { keys: '⌘⇧L', run: actions.toggleLock },
    { keys: '⌘]', run: () => void actions.arrange('forward') },
    { keys: '⌘[', run: () => void actions.arrange('backward') },
    { keys: ']', run: () => void actions.arrange('front') },
    { keys: '[', run: () => void actions.arrange('back') },
    { keys: 'Delete', run: remove },
    { keys: 'Backspace', run: remove },
    ...toolsFor(editor).flatMap(({ tool, shortcut }) => {
      if (!shortcut) return []
      // On a whiteboard the key for comments lets go of them, too.
      const next = () => (editor.isWhiteboard && tool === 'comment' ? toolAfter(state.get().tool, tool) : tool)
      return { keys: shortcut, run: () => design.update({ tool: next() }) }
    }),
  ]
}
