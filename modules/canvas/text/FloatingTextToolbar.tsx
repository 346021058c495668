import { AlignCenter, AlignLeft, AlignRight, Bold, Italic, Minus, Plus, Underline } from 'lucide-react'
import { useLayoutEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import type { ElementPatch } from '~/modules/create/services/page/element'
import { useCanvasEditor, useSelectedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { ElementColor } from '~/modules/canvas/editor/inspector/ElementColor'
import { pointOf, selectionFrame } from '~/modules/canvas/stage/overlays/selectionShape'
import { placeFloatingToolbar } from '~/modules/canvas/stage/placeFloatingToolbar'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { fontOptions, weightOf } from './fonts'
import { setTextLook } from './setTextLook'

const aligns = ['left', 'center', 'right'] as const
const alignIcons = { left: AlignLeft, center: AlignCenter, right: AlignRight, justify: AlignLeft }
const corners = [0, 1].flatMap((x) => [0, 1].map((y) => ({ x, y })))

/** The most used looks of a text, beside the text itself. */
export function FloatingTextToolbar() {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design, view } = editor
  const elements = useSelectedElements()
  const bar = useRef<HTMLDivElement>(null)
  const [first] = elements
  const isShown = !!first && elements.every(({ id, type }) => type === 'text' && design.may(id, 'styleTextStyle'))
  const ids = elements.map(({ id }) => id)
  const key = ids.join()

  useLayoutEffect(() => {
    if (!isShown) return undefined
    return view.onFrame(() => {
      const node = bar.current
      const frame = selectionFrame(view, key.split(','))
      if (!node || !frame) return
      const points = corners.map((corner) => pointOf(frame, corner))
      const rect = {
        top: Math.min(...points.map(({ y }) => y)),
        bottom: Math.max(...points.map(({ y }) => y)),
        left: Math.min(...points.map(({ x }) => x)),
        right: Math.max(...points.map(({ x }) => x)),
      }
      const { viewportWidth: right, viewportHeight: bottom } = design.camera
      const place = placeFloatingToolbar({ top: 0, left: 0, right, bottom }, [rect])
      if (!place) return
      const half = node.offsetWidth / 2
      const left = Math.max(half + 8, Math.min(right - half - 8, place.left))
      node.style.transform = `translate(${left}px, ${place.top}px) translateX(-50%)`
      node.style.visibility = view.preview.isRunning() ? 'hidden' : ''
    })
  }, [view, design, isShown, key])

  if (!isShown) return null
  const set = (look: ElementPatch | ((fontSize: number) => ElementPatch)) =>
    setTextLook(editor, ids, ({ fontSize = 16 }) => (typeof look === 'function' ? look(fontSize) : look))
  const isBold = Number(weightOf(first.fontWeight)) >= 600
  const isItalic = first.fontStyle === 'italic'
  const isUnderlined = first.textDecoration === 'underline'
  const align = first.textAlign ?? 'left'
  const nextAlign = aligns[(aligns.findIndex((each) => each === align) + 1) % aligns.length]
  return (
    <div
      ref={bar}
      role="toolbar"
      aria-label={t('text.toolbar', 'Text')}
      className="on-ink absolute top-0 left-0 z-dock hidden items-center gap-0.5 rounded-lg p-1 shadow-md md:flex"
    >
      <DropdownMenu
        align="start"
        entries={fontOptions(design.store.pages.get()).map(({ value, label }) => ({
          label,
          checked: value === first.fontFamily,
          onSelect: () => set({ fontFamily: value }),
        }))}
        trigger={
          <button type="button" className="h-7 max-w-40 truncate rounded-md px-2.5 text-sm font-medium hover:bg-hover">
            {first.fontFamily ?? t('text.font', 'Font')}
          </button>
        }
      />
      <span className="mx-0.5 h-4 w-px bg-border" />
      <IconButton
        size="sm"
        icon={Minus}
        iconSize={14}
        label={t('text.smaller', 'Smaller')}
        onClick={() => set((size) => ({ fontSize: Math.max(1, Math.round(size) - 1) }))}
      />
      <span className="tnum w-8 text-center text-sm">{Math.round(first.fontSize ?? 16)}</span>
      <IconButton
        size="sm"
        icon={Plus}
        iconSize={14}
        label={t('text.larger', 'Larger')}
        onClick={() => set((size) => ({ fontSize: Math.round(size) + 1 }))}
      />
      <span className="mx-0.5 h-4 w-px bg-border" />
      <ElementColor
        onlySwatch
        label={t('text.color', 'Text colour')}
        elements={elements}
        read={(element) => element.fill}
        write={(fill) => ({ fill })}
      />
      <IconButton
        size="sm"
        icon={Bold}
        label={t('text.bold', 'Bold')}
        shortcut="⌘B"
        aria-pressed={isBold}
        onClick={() => set({ fontWeight: isBold ? '400' : '700' })}
      />
      <IconButton
        size="sm"
        icon={Italic}
        label={t('text.italic', 'Italic')}
        shortcut="⌘I"
        aria-pressed={isItalic}
        onClick={() => set({ fontStyle: isItalic ? undefined : 'italic' })}
      />
      <IconButton
        size="sm"
        icon={Underline}
        label={t('text.underline', 'Underline')}
        shortcut="⌘U"
        aria-pressed={isUnderlined}
        onClick={() => set({ textDecoration: isUnderlined ? undefined : 'underline' })}
      />
      <IconButton
        size="sm"
        icon={alignIcons[align]}
        label={t('text.align', 'Align text')}
        onClick={() => set({ textAlign: nextAlign })}
      />
    </div>
  )
}
