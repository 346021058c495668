import { useEffect, useEffectEvent, useRef } from 'react'
import { goIn, goOut } from '~/modules/canvas/stage/targets'
import { isShortcut } from '~/shared/ui/shortcut'
import { isTyping } from '~/shared/ui/useShortcut'
import { useCanvasEditor } from './CanvasEditorContext'
import { createNudge } from './createNudge'
import type { SelectionActions } from './selectionActions'
import { toolsFor } from './ToolBar'
import { zoomStep } from './ZoomControl'

const arrows: Record<string, [number, number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/** The keys of the stage. They rest while somebody types, and while a menu or a dialog is open. */
export function useEditorKeys(actions: SelectionActions): void {
  const { design, view, saveDocument } = useCanvasEditor()
  const { camera, state } = design
  const nudge = useRef<ReturnType<typeof createNudge>>(undefined)

  const always: [string, () => void][] = [
    ['⌘S', () => void saveDocument('manual')],
    ['⌘+', () => camera.zoomTo(zoomStep(camera.zoom, 1))],
    ['⌘=', () => camera.zoomTo(zoomStep(camera.zoom, 1))],
    ['⌘-', () => camera.zoomTo(zoomStep(camera.zoom, -1))],
    ['⌘0', () => camera.zoomTo(1)],
  ]
  const onStage: [string, () => void][] = [
    ['⌘Z', design.undo],
    ['⌘⇧Z', design.redo],
    ['⌘Y', design.redo],
    ['⌘A', actions.chooseAll],
    ['⌘D', actions.duplicate],
    ['⌘G', actions.group],
    ['⌘⇧G', actions.ungroup],
    ['⌘⇧L', actions.toggleLock],
    ['⌘]', () => actions.arrange('forward')],
    ['⌘[', () => actions.arrange('backward')],
    [']', () => actions.arrange('front')],
    ['[', () => actions.arrange('back')],
    ['Delete', actions.remove],
    ['Backspace', actions.remove],
    ...toolsFor(design.isReadOnly).map(({ tool, shortcut }): [string, () => void] => [
      shortcut,
      () => design.update({ tool }),
    ]),
  ]

  function pressOnStage(event: KeyboardEvent): boolean {
    const { selectedIds } = state.get()
    const way = arrows[event.key]
    if (way && selectedIds.length && !event.ctrlKey && !event.metaKey) {
      const step = event.shiftKey ? 10 : 1
      nudge.current?.by({ x: way[0] * step, y: way[1] * step })
      return true
    }
    if (event.key === 'Escape') return goOut(design)
    if (event.key === 'Enter' && state.get().tool === 'pen') {
      design.update({ tool: 'select' })
      return true
    }
    if (event.key === 'Enter' && selectedIds[0]) {
      const [first = ''] = selectedIds
      goIn(design, [...design.store.memberIds(state.get().pageId, first).slice(0, 1), first])
      return true
    }
    if (event.shiftKey && event.code === 'Digit1') {
      view.fit()
      return true
    }
    if (event.shiftKey && event.code === 'Digit2') {
      view.fitSelection()
      return true
    }
    const isFocused =
      event.target === document.body ||
      (event.target instanceof Element && event.target.matches('[role="application"]'))
    if (event.key === 'Tab' && isFocused && selectedIds.length) {
      actions.chooseNext(event.shiftKey ? -1 : 1)
      return true
    }
    const found = onStage.find(([shortcut]) => isShortcut(event, shortcut))
    found?.[1]()
    return !!found
  }

  const press = useEffectEvent((event: KeyboardEvent) => {
    if (event.defaultPrevented || event.isComposing) return
    const found = always.find(([shortcut]) => isShortcut(event, shortcut))
    const isOpenElsewhere = document.querySelector('[aria-modal="true"], [role="menu"]') !== null
    if (found) found[1]()
    else if (isOpenElsewhere || isTyping(event.target) || !pressOnStage(event)) return
    event.preventDefault()
  })

  useEffect(() => {
    nudge.current = createNudge(view)
    window.addEventListener('keydown', press)
    return () => {
      window.removeEventListener('keydown', press)
      nudge.current?.stop()
    }
  }, [view])
}
