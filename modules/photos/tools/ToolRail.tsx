/*
 * Draws the column of tool slots, the floating panel that can hold some of them, and the two
 * colours. The layout says which slots lie where; it is loaded once, held as state here and stored
 * again when it changes. A press on a slot may end as a click, a long press that opens a group, or
 * a drag to another place, and the time held and the distance moved tell them apart. Tool and
 * colours live in the shared editor, while the open panel belongs to the parent.
 */
import { ArrowLeftRight, GripHorizontal, PanelTopClose, PanelTopOpen, RotateCcw } from 'lucide-react'
import { type PointerEvent, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { IconButton } from '~/shared/ui/IconButton'
import { ContextMenu } from '~/shared/ui/ContextMenu'
import { Tooltip } from '~/shared/ui/Tooltip'
import { selectSubject } from '~/modules/photos/selections/selectSubject'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { columnPanels, propertiesPanel } from '~/modules/photos/panels/photoPanels'
import {
  findSlotDropTarget,
  firstTool,
  keepToolLayout,
  loadToolLayout,
  moveSlot,
  type PhotoToolId,
  type SlotId,
  type SlotDropTarget,
  slotOf,
  type SlotZone,
  type ToolLayout,
  toolsOf,
} from './toolLayout'

type Props = { panel: string | undefined; onPanel: (id: string | undefined) => void }

/**
 * Slots with these ids open and close a panel; the tool in hand stays as it is.
 */
const panels = new Set(['templates', 'images', 'mockup'])
/**
 * Pixels the pointer must move before a press becomes a drag: 3 across and 2 down is about 3.6 and
 * still a press, 3 across and 4 down is 5 and a drag.
 */
const slack = 5
/**
 * Milliseconds a press must last before it opens the group.
 */
const untilGroup = 450

type Dragged = { id: string; x: number; y: number; target: SlotDropTarget | null }

/**
 * The slot's picture under the pointer during a drag. It takes no pointer events itself, and the
 * 18 pixels are half its side, which centres it.
 */
function Ghost({ id, x, y }: Dragged) {
  const slot = slotOf(id)
  if (!slot) return null
  const { icon: Icon } = firstTool(slot)
  return createPortal(
    <span
      className="on-ink pointer-events-none fixed z-tooltip flex size-9 scale-110 items-center justify-center rounded-md border border-blue shadow-md"
      style={{ left: x - 18, top: y - 18 }}
    >
      <Icon size={16} aria-hidden />
    </span>,
    document.body,
  )
}

type SlotProps = Props & {
  id: string
  zone: SlotZone
  target: SlotDropTarget | null
  onDrag: (event: PointerEvent<HTMLElement>, id: string) => void
}

function Slot({ id, zone, panel, onPanel, target, onDrag }: SlotProps) {
  const { t } = useTranslation('photos')
  const { tool } = usePhotoEditor()
  const current = useObservable(tool)
  const editor = usePhotoEditor()
  // The tool last chosen in this slot, so that a group keeps showing it while a tool of another
  // slot is in hand. It is state of this component and begins empty again when the slot moves
  // between the rail and the floating panel.
  const [last, setLast] = useState<string>()
  const button = useRef<HTMLButtonElement>(null)
  const holding = useRef<ReturnType<typeof setTimeout>>(undefined)
  const slot = slotOf(id)
  // An id that no slot answers to draws nothing. The check comes after the hooks, which have to
  // run either way.
  if (!slot) return null
  const tools = toolsOf(slot)
  const isGroup = tools.length > 1
  // With tools A and B in a group, B is shown while in hand and also after leaving for another
  // slot, if it was chosen here. Before any choice it is the first tool.
  const shown = tools.find((one) => one.id === current) ?? tools.find((one) => one.id === last) ?? firstTool(slot)
  const { icon: Icon, label, shortcut } = shown
  const isPanel = panels.has(id)
  const isOn = isPanel ? panel === id : tools.some((one) => one.id === current)
  const name = t(label.key, label.english)
  // Used by both the click and the group's menu, so either way the choice is remembered. The
  // subject selection returns early and changes neither the tool in hand nor the one shown.
  const choose = (chosen: SlotId) => {
    // It is done at once, with no tool to hold.
    if (chosen === 'ai-select') return void selectSubject(editor)
    setLast(chosen)
    return tool.set(chosen as PhotoToolId)
  }
  // A second press on an open panel closes it. A group takes the tool whose icon is showing.
  const press = () => {
    if (isPanel) onPanel(panel === id ? undefined : id)
    else choose(shown.id)
  }
  /** A long press opens the tools of a group, as a right click does. */
  const hold = ({ clientX, clientY }: PointerEvent) => {
    // One timer at most is running for a slot.
    clearTimeout(holding.current)
    if (!isGroup) return
    // A real DOM event that bubbles, so the menu around the button hears it like a right click,
    // with the place of the pointer.
    const menu = new MouseEvent('contextmenu', { bubbles: true, cancelable: true, clientX, clientY })
    holding.current = setTimeout(() => button.current?.dispatchEvent(menu), untilGroup)
  }
  // Letting go or leaving the button in time keeps the menu shut.
  const letGo = () => clearTimeout(holding.current)
  const pressed = (
    <button
      ref={button}
      type="button"
      aria-label={name}
      aria-pressed={isOn}
      data-slot-id={id}
      data-zone={zone}
      onPointerDown={(event) => {
        // Both start from the same press: the drag waits for movement, the hold for time.
        onDrag(event, id)
        hold(event)
      }}
      onPointerUp={letGo}
      onPointerLeave={letGo}
      onClick={press}
      className={classes(
        'relative flex h-8 min-h-6 w-9 touch-none items-center justify-center rounded-md',
        isOn ? 'bg-primary-soft text-primary-text' : 'text-muted-foreground hover:bg-hover hover:text-foreground',
      )}
    >
      <Icon size={18} aria-hidden />
      {isGroup && (
        <span className="absolute end-1 bottom-1 border-4 border-transparent border-e-current border-b-current opacity-70 [border-width:2px]" />
      )}
      {target?.slotId === id && (
        <span
          className={classes(
            'absolute inset-x-0 h-0.5 bg-primary',
            target.pos === 'before' ? '-top-0.5' : '-bottom-0.5',
          )}
        />
      )}
    </button>
  )
  // Only a group is wrapped in a menu; a single tool has nothing more to offer.
  return (
    <Tooltip text={name} shortcut={shortcut} side="end">
      {isGroup ? (
        <ContextMenu
          entries={tools.map((one) => ({
            label: t(one.label.key, one.label.english),
            icon: one.icon,
            shortcut: one.shortcut,
            checked: one.id === current,
            onSelect: () => choose(one.id),
          }))}
        >
          {pressed}
        </ContextMenu>
      ) : (
        pressed
      )}
    </Tooltip>
  )
}

/** The front colour lies over the back one. A click on either swaps them; the small button chooses the front one. */
export function ColorChip() {
  const { t } = useTranslation('editor')
  const { colors, photo } = usePhotoEditor()
  const { data: swatches } = useBrandSwatches(photo.workspaceId)
  const { front, back } = useObservable(colors)
  // Both colours are set in one go, so no listener sees the same colour twice in between.
  const swap = () => colors.set({ front: back, back: front })
  // Either square swaps, whichever colour it shows.
  const swatch = (color: string, name: string, place: string) => (
    <Tooltip text={name} side="end">
      <button
        type="button"
        aria-label={name}
        onClick={swap}
        className={classes('absolute size-4 rounded-[3px] border border-white/60', place)}
        style={{ background: color }}
      />
    </Tooltip>
  )
  // The picker changes the front colour alone; to change the back one, swap, choose and swap
  // again. The back square is drawn first, so the front one covers it where they overlap.
  return (
    <div className="grid shrink-0 justify-items-center gap-1 py-2">
      <ColorPicker
        label={t('photos:frontColor', 'Choose front color')}
        hideLabel
        onlySwatch
        size="sm"
        swatches={swatches}
        value={front}
        onChange={(next) => colors.set({ ...colors.get(), front: next })}
      />
      <div className="relative size-7">
        {swatch(back, t('toolbar.backgroundColor', 'Background color'), 'end-0 bottom-0')}
        {swatch(front, t('toolbar.foregroundColor', 'Foreground color'), 'start-0 top-0')}
        <button
          type="button"
          title={t('toolbar.swapColors', 'Swap colors')}
          aria-label={t('toolbar.swapColors', 'Swap colors')}
          onClick={swap}
          className="absolute -end-0.5 -top-0.5 text-muted-foreground hover:text-foreground"
        >
          <ArrowLeftRight size={9} aria-hidden />
        </button>
        <button
          type="button"
          title={t('toolbar.defaultColors', 'Default colors')}
          aria-label={t('toolbar.defaultColors', 'Default colors')}
          onClick={() => colors.set({ front: '#000000', back: '#ffffff' })}
          className="absolute -start-0.5 -bottom-0.5 text-muted-foreground hover:text-foreground"
        >
          <RotateCcw size={9} aria-hidden />
        </button>
      </div>
    </div>
  )
}

/** All tools at the side, of which some can lie in a panel over the stage. */
export function ToolRail(props: Props) {
  const { t } = useTranslation('photos')
  // Passed as a function, so React loads the layout at the first render only.
  const [layout, setLayout] = useState(loadToolLayout)
  const [dragged, setDragged] = useState<Dragged>()
  // A ref, as the window listeners and the click that follows must see the new value without
  // waiting for a render.
  const hasDragged = useRef(false)
  // Otherwise they stand beside the stage.
  const isWide = useMatchMedia('(min-width: 1024px)')
  // For changes that are final. Moving the floating panel sets the state alone on the way and
  // stores it at the end.
  const change = (next: ToolLayout) => {
    setLayout(next)
    keepToolLayout(next)
  }

  const drag = (event: PointerEvent<HTMLElement>, id: string) => {
    if (event.button !== 0) return
    // A drag need not end in a click that clears this, so each new press starts afresh.
    hasDragged.current = false
    // One abort removes all three listeners.
    const dragging = new AbortController()
    const { signal } = dragging
    // Kept beside the state, because the listeners belong to the render in which the press began
    // and would not see a later `dragged`.
    let target: SlotDropTarget | null = null
    const follow = ({ clientX: x, clientY: y }: globalThis.PointerEvent) => {
      // Once the slack is passed it is not asked again, so a drag may come back close to its
      // start.
      if (!hasDragged.current && Math.hypot(x - event.clientX, y - event.clientY) < slack) return
      hasDragged.current = true
      target = findSlotDropTarget(x, y, id)
      setDragged({ id, x, y, target })
    }
    const letGo = () => {
      dragging.abort()
      setDragged(undefined)
      // Without a target the slots stay where they were.
      if (hasDragged.current && target) change(moveSlot(layout, id, target))
    }
    // On the window, since the pointer soon leaves the button.
    window.addEventListener('pointermove', follow, { signal })
    window.addEventListener('pointerup', letGo, { signal })
    window.addEventListener('pointercancel', letGo, { signal })
  }

  const movePanel = (event: PointerEvent<HTMLElement>) => {
    const grip = event.currentTarget
    // The grip keeps receiving the moves even when the pointer runs ahead of the panel.
    grip.setPointerCapture(event.pointerId)
    const { x, y } = layout.floatingPos
    // A press without a move stores the layout unchanged.
    let next = layout
    const dragging = new AbortController()
    const { signal } = dragging
    const follow = (move: globalThis.PointerEvent) => {
      // Leaves at least 60 pixels between the panel's corner and the far edge: in a window 1000
      // wide, 990 becomes 940 and -20 becomes 0. The 0 is applied last, so it also wins in a
      // window narrower than 60.
      const within = (value: number, most: number) => Math.max(0, Math.min(most - 60, value))
      const floatingPos = {
        x: within(x + move.clientX - event.clientX, innerWidth),
        y: within(y + move.clientY - event.clientY, innerHeight),
      }
      // Counted from the position at the press, not from the last move, so no rounding or clamping
      // adds up.
      next = { ...layout, floatingPos }
      setLayout(next)
    }
    grip.addEventListener('pointermove', follow, { signal })
    // Capture is lost on release and on cancel alike, so this one event ends every move and stores
    // the layout once.
    grip.addEventListener(
      'lostpointercapture',
      () => {
        dragging.abort()
        keepToolLayout(next)
      },
      { signal },
    )
  }

  // A slot that was dragged is not pressed as well.
  const onClickCapture = (event: React.MouseEvent) => {
    // Runs in the capture phase, before the button's own click handler, which is why stopping here
    // prevents the press. The mark is then cleared, so the next click counts.
    if (hasDragged.current) event.stopPropagation()
    hasDragged.current = false
  }
  // Every slot gets the same target and draws the line only if the target bears its id.
  const slots = (ids: string[], zone: SlotZone) =>
    ids.map((id) => <Slot key={id} {...props} id={id} zone={zone} target={dragged?.target ?? null} onDrag={drag} />)
  const { floatingVisible, floatingPos } = layout
  const panelWords = floatingVisible
    ? t('floating.hide', 'Hide floating tools')
    : t('floating.show', 'Show floating tools')
  // Below 1024 pixels the rail also has buttons for the column panels. The floating panel is drawn
  // into the body, yet React still passes its events through this component. Its hint appears when
  // none of its ids has a slot, not just when the list is empty.
  return (
    <nav
      aria-label={t('tools', 'Tools')}
      onClickCapture={onClickCapture}
      className="on-ink hidden w-rail shrink-0 flex-col items-center md:flex"
    >
      <div className="flex min-h-0 flex-1 flex-col items-center gap-0.5 overflow-y-auto pt-1 [scrollbar-width:none]">
        {slots(layout.sidebarSlots, 'sidebar')}
      </div>
      {!isWide &&
        [...columnPanels, propertiesPanel].map(({ id, icon, label }) => (
          <IconButton
            key={id}
            icon={icon}
            iconSize={18}
            label={t(label.key, label.english)}
            aria-pressed={props.panel === id}
            tooltipSide="end"
            onClick={() => props.onPanel(props.panel === id ? undefined : id)}
          />
        ))}
      <IconButton
        size="sm"
        icon={floatingVisible ? PanelTopClose : PanelTopOpen}
        label={panelWords}
        aria-pressed={floatingVisible}
        tooltipSide="end"
        onClick={() => change({ ...layout, floatingVisible: !floatingVisible })}
      />
      <ColorChip />
      {dragged && <Ghost {...dragged} />}
      {floatingVisible &&
        createPortal(
          <div
            data-float-panel="true"
            role="toolbar"
            aria-label={t('floating.label', 'Floating tools')}
            onClickCapture={onClickCapture}
            className={classes(
              'on-ink fixed z-dock grid min-h-20 w-12 content-start justify-items-center gap-0.5 rounded-lg p-1.5 shadow-md',
              dragged?.target?.zone === 'floating' && 'outline-2 outline-primary',
            )}
            style={{ left: floatingPos.x, top: floatingPos.y }}
          >
            <span
              onPointerDown={movePanel}
              className="flex h-4 w-full cursor-grab touch-none items-center justify-center text-muted-foreground"
            >
              <GripHorizontal size={14} aria-hidden />
            </span>
            {slots(layout.floatingSlots, 'floating')}
            {!layout.floatingSlots.some(slotOf) && (
              <span className="py-2 text-center text-2xs text-muted-foreground">
                {t('floating.empty', 'Drag tools here')}
              </span>
            )}
          </div>,
          document.body,
        )}
    </nav>
  )
}
