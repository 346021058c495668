import { useEffect, useEffectEvent, useRef } from 'react'
import { changeChosen, moveBy } from '~/modules/photos/document/layerCommands'
import { useLayerActions } from '~/modules/photos/layers/useLayerActions'
import { useTakeFiles } from '~/modules/photos/stage/PhotoStage'
import { layersInReach } from '~/modules/photos/stage/useStageGestures'
import { zoomStep } from '~/modules/photos/stage/view'
import { applyFitting, moveCorners } from '~/modules/photos/fitting/fittingCommands'
import { endCrop, finishCrop } from '~/modules/photos/crop/cropping'
import { endPath, removeAnchor } from '~/modules/photos/pen/pen'
import { leaveText, writeIn } from '~/modules/photos/text/placeText'
import { closePolygon } from '~/modules/photos/selections/drawSelection'
import { clearSelected } from '~/modules/photos/selections/selectionActs'
import { deselect, select } from '~/modules/photos/selections/selectionCommands'
import { brushTools, type PhotoToolId, selectionTools, toolSlots, toolsOf } from '~/modules/photos/tools/toolLayout'
import { text } from '~/packages/core/text'
import type { EditorKey } from '~/shared/editor/frame/useEditorKeys'
import { isTyping } from '~/shared/ui/useShortcut'
import { usePhotoEditor } from './photoEditor'

const arrows: Record<string, [number, number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

export function usePhotoKeys(): EditorKey[] {
  const editor = usePhotoEditor()
  const actions = useLayerActions()
  const { photo, view, tool, colors, entered, writing, zoomTo, fit, run } = editor
  const { chosen, content } = photo
  const always = (keys: string, act: () => void) => ({ keys, run: act, isAlways: true })

  const nudge = ({ key, shiftKey }: KeyboardEvent) => {
    const [x = 0, y = 0] = arrows[key] ?? []
    const open = tool.get() === 'mockup' && editor.fitting.get()
    if (open) {
      moveCorners(editor, open, { x: x * (shiftKey ? 10 : 1), y: y * (shiftKey ? 10 : 1) })
      return true
    }
    if (chosen.get().size === 0) return false
    run(moveBy(content.get(), chosen.get(), x * (shiftKey ? 10 : 1), y * (shiftKey ? 10 : 1)))
    return true
  }
  const goOut = () => {
    if (tool.get() === 'crop') return endCrop(editor)
    if (tool.get() === 'mockup') return tool.set('move')
    if (editor.refining.get()) return editor.refining.set(undefined)
    if (editor.outline.get()) return editor.outline.set(undefined)
    if (endPath(editor)) return undefined
    if (editor.selection.get()) return deselect(editor)
    if (writing.get()) return leaveText(editor)
    if (tool.get() !== 'move') return tool.set('move')
    const inner = entered.get()
    chosen.set(new Set(inner ? [inner] : []))
    entered.set(undefined)
    return undefined
  }
  /** Crops, or writes in the chosen text. */
  const enter = ({ target }: KeyboardEvent) => {
    if (target instanceof Element && target.closest('button, a, [role="treeitem"]')) return false
    const [layer] = editor.chosenLayers()
    if (closePolygon(editor) || endPath(editor)) return true
    if (tool.get() === 'crop') finishCrop(editor)
    else if (tool.get() === 'mockup') void applyFitting(editor)
    else if (layer?.textData && !photo.isReadOnly) writeIn(editor, layer.id)
    else return false
    return true
  }
  /** The point under the pen, else what is selected, else the chosen layers. */
  const remove = () => {
    if (tool.get() === 'pen' && removeAnchor(editor)) return
    if (editor.selection.get()) void clearSelected(editor)
    else actions.remove()
  }
  const isSelecting = () => selectionTools.has(tool.get())
  const resizeBrush = (by: number) => {
    const { brush, maskBrush } = editor
    const resized = (size: number, most: number) =>
      Math.min(most, Math.max(1, by > 1 ? Math.ceil(size * by) : Math.floor(size * by)))
    if (tool.get() === 'mask') maskBrush.set({ ...maskBrush.get(), size: resized(maskBrush.get().size, 5000) })
    else brush.set({ ...brush.get(), size: resized(brush.get().size, 500) })
  }
  const typed = useRef({ digits: '', at: 0 })
  /** "4" is 40 %, "0" all of it; two digits in a row say it to the percent. Brushes take it for themselves. */
  const setOpacity = (digit: string) => {
    const isNext = performance.now() - typed.current.at < 700 && typed.current.digits.length === 1
    const digits = (isNext ? typed.current.digits : '') + digit
    typed.current = { digits, at: performance.now() }
    const percent = digits.length === 2 ? Number(digits) : Number(digit) * 10 || 100
    const { brush, maskBrush } = editor
    if (tool.get() === 'mask') maskBrush.set({ ...maskBrush.get(), opacity: Math.max(0.01, percent / 100) })
    else if (brushTools.has(tool.get())) brush.set({ ...brush.get(), opacity: Math.max(1, percent) })
    else if (chosen.get().size === 0) return false
    else
      run(
        changeChosen(content.get(), chosen.get(), text('photos:step.opacity', 'Opacity'), (layer) => ({
          ...layer,
          opacity: percent / 100,
        })),
      )
    return true
  }
  const swap = () => {
    const { front, back } = colors.get()
    colors.set({ front: back, back: front })
  }
  return [
    always('⌘+', () => zoomTo(zoomStep(view.get().zoom, 1))),
    always('⌘=', () => zoomTo(zoomStep(view.get().zoom, 1))),
    always('⌘-', () => zoomTo(zoomStep(view.get().zoom, -1))),
    always('⌘0', () => zoomTo(1)),
    { keys: ({ shiftKey, code }) => shiftKey && code === 'Digit1', run: fit },
    { keys: ({ key, ctrlKey, metaKey }) => key in arrows && !ctrlKey && !metaKey, run: nudge },
    { keys: ({ key }) => key === 'Escape', run: goOut },
    { keys: ({ key }) => key === 'Enter', run: enter },
    { keys: '⌘A', run: () => (isSelecting() ? void select(editor, { by: 'all' }) : false) },
    { keys: '⌘⇧I', run: () => void select(editor, { by: 'inverse' }) },
    { keys: '⌘A', run: () => chosen.set(new Set(layersInReach(editor).map(({ id }) => id))) },
    { keys: '⌘D', run: () => (editor.selection.get() ? deselect(editor) : actions.duplicate()) },
    { keys: '⌘G', run: actions.group },
    { keys: '⌘⇧G', run: actions.ungroup },
    {
      keys: ({ code, ctrlKey, metaKey, shiftKey }) => (ctrlKey || metaKey) && shiftKey && code === 'BracketRight',
      run: () => actions.arrange('top'),
    },
    {
      keys: ({ code, ctrlKey, metaKey, shiftKey }) => (ctrlKey || metaKey) && shiftKey && code === 'BracketLeft',
      run: () => actions.arrange('bottom'),
    },
    { keys: '⌘]', run: () => actions.arrange(1) },
    { keys: '⌘[', run: () => actions.arrange(-1) },
    { keys: 'Delete', run: remove },
    { keys: 'Backspace', run: remove },
    { keys: '[', run: () => resizeBrush(1 / 1.2) },
    { keys: ']', run: () => resizeBrush(1.2) },
    {
      keys: ({ key, ctrlKey, metaKey, altKey }) => /^\d$/.test(key) && !ctrlKey && !metaKey && !altKey,
      run: ({ key }) => setOpacity(key),
    },
    { keys: 'X', run: swap },
    { keys: 'D', run: () => colors.set({ front: '#000000', back: '#ffffff' }) },
    ...toolSlots
      .flatMap(toolsOf)
      .flatMap(({ id, shortcut }) => (shortcut ? [{ keys: shortcut, run: () => tool.set(id as PhotoToolId) }] : [])),
  ]
}

/** Pictures from the clipboard become layers. */
export function usePastedPictures(): void {
  const { photo } = usePhotoEditor()
  const takeFiles = useTakeFiles()
  const paste = useEffectEvent((event: ClipboardEvent) => {
    const files = [...(event.clipboardData?.files ?? [])].filter(({ type }) => type.startsWith('image/'))
    if (photo.isReadOnly || isTyping(event.target) || files.length === 0) return
    event.preventDefault()
    void takeFiles(files)
  })
  useEffect(() => {
    window.addEventListener('paste', paste)
    return () => window.removeEventListener('paste', paste)
  }, [])
}
