import {
  AlignCenter,
  AlignJustify,
  AlignLeft,
  AlignRight,
  Bold,
  Ellipsis,
  Italic,
  List,
  ListOrdered,
  Maximize,
  Minus,
  Plus,
  Strikethrough,
  Underline,
} from 'lucide-react'
import { useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { useCanvasEditor, useSelectedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { pointOf, selectionFrame } from '~/modules/canvas/stage/overlays/selectionShape'
import { placeFloatingToolbar } from '~/modules/canvas/stage/placeFloatingToolbar'
import { useObservable, usePart } from '~/shared/editor/observable'
import { readColor } from '~/packages/core/brand/readColor'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { useVisibleRoom } from '~/shared/ui/useVisibleRoom'
import { useDesignSwatches } from '~/modules/canvas/editor/inspector/useDesignSwatches'
import { listedColors } from '~/modules/canvas/editor/permissions/listedColors'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { fitTextToBox } from './fitTextToBox'
import { FontMenu } from './FontMenu'
import { hasBold, hasItalic } from '~/shared/fonts/fontWeights'
import { SavedSelectionOverlay } from './SavedSelectionOverlay'
import { setTextLook, settleTextLook } from './setTextLook'
import { setFontFamily, toggleDecoration } from './textControls'
import { returnToText } from './textSelection'
import { toggleList } from './toggleList'
import { useTextLook } from './useTextLook'

const aligns = ['left', 'center', 'right'] as const
const alignIcons = { left: AlignLeft, center: AlignCenter, right: AlignRight, justify: AlignLeft }
const corners = [0, 1].flatMap((x) => [0, 1].map((y) => ({ x, y })))

/** The most used looks of a text, beside the text itself; on phones above the keyboard. */
export function FloatingTextToolbar() {
  const { design } = useCanvasEditor()
  const elements = useSelectedElements()
  useObservable(design.permissions)
  const isShown =
    elements.length > 0 && elements.every(({ id, type }) => type === 'text' && design.may(id, 'styleTextStyle'))
  const hasRoom = useMatchMedia('(min-width: 768px)')
  // On phones the tools lie there while nobody writes.
  const isWriting = usePart(design.state, ({ editingId }) => editingId !== undefined)
  return isShown && (hasRoom || isWriting) ? <TextToolbar elements={elements} hasRoom={hasRoom} /> : null
}

function TextToolbar({ elements, hasRoom }: { elements: CanvasElement[]; hasRoom: boolean }) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design, view } = editor
  const bar = useRef<HTMLDivElement>(null)
  const [isMenuOpen, setMenuOpen] = useState(false)
  const look = useTextLook(elements)
  const { keyboard } = useVisibleRoom()
  const { data: brand } = useBrandFonts(editor.effectiveWorkspaceId)
  const swatches = useDesignSwatches()
  const [first] = elements
  const ids = elements.map(({ id }) => id)
  const listed = listedColors(elements, editor.designPermissions)
  const key = ids.join()

  useLayoutEffect(() => {
    if (!hasRoom) return undefined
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
      const isOut = rect.bottom < 0 || rect.top > bottom || rect.right < 0 || rect.left > right
      node.style.visibility = isOut || view.preview.isRunning() ? 'hidden' : ''
    })
  }, [view, design, key, hasRoom])

  const set = (next: ElementPatch | ((element: CanvasElement) => ElementPatch)) =>
    setTextLook(editor, ids, typeof next === 'function' ? next : () => next)
  const isBold = Number(look.fontWeight) >= 600
  const isItalic = look.fontStyle === 'italic'
  const isUnderlined = !!look.textDecoration?.includes('underline')
  const isStruck = !!look.textDecoration?.includes('line-through')
  const align = first?.textAlign ?? 'left'
  const nextAlign = aligns[(aligns.findIndex((each) => each === align) + 1) % aligns.length]
  const size = look.mixed.has('fontSize') ? t('text.mixed', 'Mixed') : Math.round(Number(look.fontSize))
  const line = <span className="mx-0.5 h-4 w-px shrink-0 bg-border max-md:hidden" />
  return (
    <>
      <SavedSelectionOverlay />
      <div
        ref={bar}
        role="toolbar"
        tabIndex={-1}
        aria-label={t('text.toolbar', 'Text')}
        // Some keyboards lie over the page, and leave it as high as it was.
        style={!hasRoom && keyboard ? { position: 'fixed', bottom: keyboard } : undefined}
        // What opens from it lies elsewhere, and takes the focus.
        onMouseDown={(event) => {
          if (event.target instanceof Node && event.currentTarget.contains(event.target)) event.preventDefault()
        }}
        className="on-ink absolute inset-x-0 bottom-0 z-dock flex items-center gap-0.5 overflow-x-auto p-1 shadow-md [scrollbar-width:none] md:inset-auto md:top-0 md:left-0 md:rounded-lg [&>*]:shrink-0"
      >
        <FontMenu
          value={look.familyName}
          isMixed={look.mixed.has('fontFamily')}
          className="flex h-7 max-w-28 shrink-0 md:max-w-40 items-center gap-1 rounded-md px-2.5 text-sm font-medium hover:bg-hover pointer-coarse:h-11"
          onChange={(family) => void setFontFamily(editor, ids, family, brand?.files ?? [])}
        />
        {line}
        <IconButton
          size="sm"
          icon={Minus}
          iconSize={14}
          label={t('text.smaller', 'Smaller')}
          onClick={() => set(({ fontSize = 16 }) => ({ fontSize: Math.max(1, Math.round(fontSize) - 1) }))}
        />
        <span className="tnum min-w-8 shrink-0 text-center text-sm">{size}</span>
        <IconButton
          size="sm"
          icon={Plus}
          iconSize={14}
          label={t('text.larger', 'Larger')}
          onClick={() => set(({ fontSize = 16 }) => ({ fontSize: Math.round(fontSize) + 1 }))}
        />
        {line}
        <ColorPicker
          onlySwatch
          hideLabel
          withOpacity
          size="sm"
          label={t('text.color', 'Text color')}
          value={readColor(look.fill ?? '') ?? '#000000'}
          swatches={listed?.map((color) => ({ value: color, label: color.toUpperCase() })) ?? swatches}
          onlySwatches={listed !== undefined}
          disabled={!ids.every((id) => design.may(id, 'styleFill'))}
          onChange={(fill) => setTextLook(editor, ids, () => ({ fill }), true)}
          onCommit={() => settleTextLook(editor)}
        />
        <IconButton
          size="sm"
          icon={Bold}
          label={t('text.bold', 'Bold')}
          disabled={!hasBold(look.familyName)}
          shortcut="⌘B"
          aria-pressed={isBold}
          onClick={() => set({ fontWeight: isBold ? '400' : '700' })}
        />
        <IconButton
          size="sm"
          icon={Italic}
          label={t('text.italic', 'Italic')}
          disabled={!isItalic && !hasItalic(look.familyName)}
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
          onClick={() => set(toggleDecoration('underline', isUnderlined))}
        />
        <IconButton
          size="sm"
          icon={alignIcons[align]}
          label={t('text.align', 'Align text')}
          onClick={() => set({ textAlign: nextAlign })}
        />
        <DropdownMenu
          align="end"
          isOpen={isMenuOpen}
          onOpenChange={(next) => {
            setMenuOpen(next)
            if (!next) returnToText()
          }}
          entries={[
            {
              label: t('text.strike', 'Strikethrough'),
              icon: Strikethrough,
              checked: isStruck,
              onSelect: () => set(toggleDecoration('line-through', isStruck)),
            },
            {
              label: t('text.justify', 'Justify'),
              icon: AlignJustify,
              checked: align === 'justify',
              onSelect: () => set({ textAlign: align === 'justify' ? 'left' : 'justify' }),
            },
            'line',
            {
              label: t('text.bullets', 'Bulleted list'),
              icon: List,
              checked: first?.listType === 'bullet',
              onSelect: () => toggleList(editor, ids, 'bullet'),
            },
            {
              label: t('text.numbers', 'Numbered list'),
              icon: ListOrdered,
              checked: first?.listType === 'ordered',
              onSelect: () => toggleList(editor, ids, 'ordered'),
            },
            'line',
            {
              label: t('text.fit', 'Fit text'),
              icon: Maximize,
              onSelect: () => void fitTextToBox(editor, ids),
            },
          ]}
          trigger={<IconButton size="sm" icon={Ellipsis} label={t('text.more', 'More')} />}
        />
      </div>
    </>
  )
}
