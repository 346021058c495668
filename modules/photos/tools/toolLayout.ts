/*
 * Holds the table of photo tools, arranges their slots in a sidebar and a floating panel, and
 * picks the pointer for a tool. A slot goes by the id of its first tool, and those ids fill both
 * lists of a layout. Loading merges what localStorage holds with the current slots. A drag runs
 * from a window point through findSlotDropTarget to moveSlot, which returns a new layout but
 * stores nothing, so keepToolLayout has to be called for the change to last.
 */
import {
  Bandage,
  Blend,
  Brush,
  CircleDashed,
  Crop,
  Droplet,
  Eclipse,
  Eraser,
  Flame,
  Grid2x2,
  Hand,
  Images,
  Lasso,
  LassoSelect,
  LayoutTemplate,
  type LucideIcon,
  MousePointer2,
  Package,
  Paintbrush,
  PenTool,
  Pipette,
  ScanSearch,
  Sparkles,
  Square,
  SquareDashed,
  Stamp,
  Sun,
  Type,
  WandSparkles,
  ZoomIn,
} from 'lucide-react'
import { text, type Text } from '~/packages/core/text'

/** All that the layout and the cursors know; a tool shows once it works. */
export type PhotoToolId =
  | ('select' | 'move' | 'hand' | 'zoom' | 'eyedropper' | 'text' | 'crop' | 'marquee-rect' | 'marquee-ellipse')
  | ('magic-wand' | 'quick-select' | 'lasso' | 'polygon-lasso' | 'gradient' | 'ai-select' | 'ai-fix')
  | ('shape' | 'pen' | 'mask' | 'selection-brush')
  | ('pattern' | 'mockup')
  | ('brush' | 'eraser' | 'clone-stamp' | 'healing' | 'dodge' | 'burn' | 'effects-brush')

export type SlotId = PhotoToolId | 'templates' | 'images'

type Tool = { id: SlotId; label: Text; icon: LucideIcon; shortcut?: string; isAI?: boolean }
/**
 * The tuple demands at least one tool in a group, which is what lets firstTool read index 0
 * without a check.
 */
export type ToolSlot = Tool | { type: 'group'; tools: [Tool, ...Tool[]] }

/** In their usual order. Those that open a panel are named as it is. */
export const toolSlots: ToolSlot[] = [
  { id: 'move', label: text('photos:tool.move', 'Move'), icon: MousePointer2, shortcut: 'V' },
  { id: 'templates', label: text('photos:tool.templates', 'Templates'), icon: LayoutTemplate },
  { id: 'images', label: text('photos:tool.images', 'Images'), icon: Images },
  {
    type: 'group',
    tools: [
      {
        id: 'marquee-rect',
        label: text('photos:tool.rectangle', 'Select a rectangle'),
        icon: SquareDashed,
        shortcut: 'M',
      },
      { id: 'marquee-ellipse', label: text('photos:tool.ellipse', 'Select an ellipse'), icon: CircleDashed },
    ],
  },
  {
    type: 'group',
    tools: [
      { id: 'lasso', label: text('photos:tool.lasso', 'Lasso'), icon: Lasso, shortcut: 'L' },
      { id: 'polygon-lasso', label: text('photos:tool.polygonLasso', 'Lasso with straight edges'), icon: LassoSelect },
    ],
  },
  {
    type: 'group',
    tools: [
      { id: 'magic-wand', label: text('photos:tool.wand', 'Magic wand'), icon: WandSparkles, shortcut: 'W' },
      { id: 'quick-select', label: text('photos:tool.quickSelect', 'Quick selection'), icon: ScanSearch },
      { id: 'selection-brush', label: text('photos:tool.selectionBrush', 'Selection brush'), icon: Brush },
      { id: 'ai-select', label: text('photos:tool.subject', 'Select subject'), icon: Sparkles, isAI: true },
    ],
  },
  { id: 'crop', label: text('photos:tool.crop', 'Crop'), icon: Crop, shortcut: 'C' },
  { id: 'eyedropper', label: text('photos:tool.eyedropper', 'Eyedropper'), icon: Pipette, shortcut: 'I' },
  { id: 'brush', label: text('photos:tool.brush', 'Brush'), icon: Paintbrush, shortcut: 'B' },
  { id: 'eraser', label: text('photos:tool.eraser', 'Eraser'), icon: Eraser, shortcut: 'E' },
  { id: 'mask', label: text('photos:tool.mask', 'Mask'), icon: Eclipse },
  { id: 'healing', label: text('photos:tool.healing', 'Healing brush'), icon: Bandage, shortcut: 'J' },
  { id: 'clone-stamp', label: text('photos:tool.cloneStamp', 'Clone stamp'), icon: Stamp, shortcut: 'S' },
  { id: 'pattern', label: text('photos:tool.pattern', 'Pattern'), icon: Grid2x2 },
  { id: 'mockup', label: text('photos:tool.mockup', 'Mockup'), icon: Package },
  {
    type: 'group',
    tools: [
      { id: 'dodge', label: text('photos:tool.dodge', 'Lighten'), icon: Sun },
      { id: 'burn', label: text('photos:tool.burn', 'Darken'), icon: Flame },
    ],
  },
  { id: 'effects-brush', label: text('photos:tool.effectsBrush', 'Effects brush'), icon: Droplet },
  { id: 'gradient', label: text('photos:tool.gradient', 'Gradient'), icon: Blend, shortcut: 'G' },
  { id: 'text', label: text('photos:tool.text', 'Text'), icon: Type, shortcut: 'T' },
  { id: 'shape', label: text('photos:tool.shape', 'Shape'), icon: Square, shortcut: 'U' },
  { id: 'pen', label: text('photos:tool.pen', 'Pen'), icon: PenTool, shortcut: 'P' },
  { id: 'hand', label: text('photos:tool.hand', 'Hand'), icon: Hand, shortcut: 'H' },
  { id: 'zoom', label: text('photos:tool.zoom', 'Zoom'), icon: ZoomIn, shortcut: 'Z' },
]

/**
 * The first tool lends its id to the whole group. Putting another one first changes the slot's id,
 * so kept layouts no longer recognise it and the group is placed as if new.
 */
export const firstTool = (slot: ToolSlot): Tool => ('tools' in slot ? slot.tools[0] : slot)
export const toolsOf = (slot: ToolSlot): Tool[] => ('tools' in slot ? slot.tools : [slot])
/**
 * Matches first tools only: marquee-rect finds its group, marquee-ellipse gives undefined. Kept
 * layouts may also name ids that the table lacks, so callers must expect undefined.
 */
export const slotOf = (id: string): ToolSlot | undefined => toolSlots.find((slot) => firstTool(slot).id === id)

/**
 * The lists hold plain strings, not SlotId, because ids read back from storage are not checked
 * against the table.
 */
export type ToolLayout = {
  /** From the top. */
  sidebarSlots: string[]
  floatingSlots: string[]
  floatingPos: { x: number; y: number }
  floatingVisible: boolean
}

const key = 'zorvex:photo-tools'

/** Where a slot goes that came after a layout was kept: right after this one. */
const anchors: Record<string, string | undefined> = {
  templates: 'move',
  images: 'templates',
  pattern: 'clone-stamp',
  mockup: 'pattern',
  mask: 'eraser',
}

/**
 * Reads storage without trusting its shape, hence the unknown values: each field is checked by
 * loadToolLayout. Missing, unparsable or unreadable storage all end as an empty object, which
 * leads to the usual layout.
 */
function storedLayout(): Partial<Record<keyof ToolLayout, unknown>> {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(key) ?? '{}')
    // The second test is for null, whose typeof is also object.
    return typeof stored === 'object' && stored ? stored : {}
  } catch {
    return {}
  }
}

/**
 * Undefined means there was no list, so the caller can fall back; an empty array is a real answer
 * and stays empty. Entries that are not strings are dropped: ['move', 3] becomes ['move'].
 */
const texts = (list: unknown): string[] | undefined =>
  Array.isArray(list) ? list.filter((id) => typeof id === 'string') : undefined

/** How the person has arranged the tools, with those that are new since. */
export function loadToolLayout(slots: string[] = toolSlots.map((slot) => firstTool(slot).id)): ToolLayout {
  const stored = storedLayout()
  const floatingSlots = texts(stored.floatingSlots) ?? []
  // Copied because the loop below splices into it; without the copy, the default case would change
  // the very array being looped over.
  const sidebarSlots = [...(texts(stored.sidebarSlots) ?? slots)]
  for (const id of slots) {
    if (sidebarSlots.includes(id) || floatingSlots.includes(id)) continue
    // A new slot follows its anchor, or else its neighbour in the usual order. With slots move,
    // brush, hand and a kept sidebar of hand, move, brush lands after move. If that neighbour is
    // not in the sidebar, say because it floats, the slot goes to the end. Going through slots in
    // order lets images find the templates just inserted.
    const at = sidebarSlots.indexOf(anchors[id] ?? slots[slots.indexOf(id) - 1] ?? '')
    sidebarSlots.splice(at === -1 ? sidebarSlots.length : at + 1, 0, id)
  }
  // The cast checks nothing, so the numbers are made sure of below: a missing x becomes 80, while
  // one that is no number becomes 0.
  const place = stored.floatingPos as Partial<ToolLayout['floatingPos']> | undefined
  return {
    sidebarSlots,
    floatingSlots,
    floatingPos: { x: Number(place?.x ?? 80) || 0, y: Number(place?.y ?? 140) || 0 },
    floatingVisible: stored.floatingVisible === true,
  }
}

export function keepToolLayout(layout: ToolLayout): void {
  try {
    localStorage.setItem(key, JSON.stringify(layout))
  } catch {
    // A browser without room arranges them anew each time.
  }
}

export type SlotZone = 'sidebar' | 'floating'
export type SlotDropTarget = { slotId: string; pos: 'before' | 'after'; zone: SlotZone }

/**
 * Stands for the panel as a whole. As it matches no slot, moveSlot finds no index for it and
 * appends.
 */
export const floatingPanel = '__float-panel__'

/** Where a slot would go that is let go at a point of the window. */
export function findSlotDropTarget(x: number, y: number, dragged: string): SlotDropTarget | null {
  // Elements come topmost first, so the first one carrying both a slot id and a zone decides. The
  // dragged slot is passed over, as it may lie under the pointer itself.
  for (const element of document.elementsFromPoint(x, y)) {
    const { slotId, zone } = element instanceof HTMLElement ? element.dataset : {}
    if (!slotId || !zone || slotId === dragged) continue
    const { top, height } = element.getBoundingClientRect()
    // The middle counts as after: with top 100 and height 40, y 119 gives before and y 120 gives
    // after.
    return { slotId, pos: y < top + height / 2 ? 'before' : 'after', zone: zone === 'floating' ? zone : 'sidebar' }
  }
  // Reached only when no other slot is under the point, so that an empty panel or a gap in it
  // still takes a drop. Outside it, or with no panel in the document, the answer is null.
  const panel = document.querySelector('[data-float-panel="true"]')?.getBoundingClientRect()
  const isWithin = panel && x >= panel.left && x <= panel.right && y >= panel.top && y <= panel.bottom
  return isWithin ? { slotId: floatingPanel, pos: 'after', zone: 'floating' } : null
}

/** The layout with a slot in its new place. */
export function moveSlot(layout: ToolLayout, id: string, { slotId, pos, zone }: SlotDropTarget): ToolLayout {
  // Taken out of both lists first, so a slot never ends up in two places.
  const without = (slots: string[]) => slots.filter((slot) => slot !== id)
  const lists = { sidebar: without(layout.sidebarSlots), floating: without(layout.floatingSlots) }
  const at = lists[zone].indexOf(slotId)
  // The index is counted after the removal. Moving move after brush in move, brush, hand leaves
  // brush, hand, finds brush at 0 and inserts at 1, giving brush, move, hand. An index from the
  // old list would put it behind hand.
  lists[zone].splice(at === -1 ? lists[zone].length : at + (pos === 'after' ? 1 : 0), 0, id)
  return { ...layout, sidebarSlots: lists.sidebar, floatingSlots: lists.floating }
}

/**
 * These ids are plain strings the compiler does not compare with PhotoToolId; a misspelt one just
 * falls through to the default pointer.
 */
const crosses = new Set(
  'eyedropper crop shape pen mask marquee-rect marquee-ellipse magic-wand quick-select selection-brush lasso polygon-lasso gradient ai-select ai-fix'.split(
    ' ',
  ),
)
export const selectionTools: ReadonlySet<string> = new Set([
  'magic-wand',
  'quick-select',
  'selection-brush',
  'marquee-rect',
  'marquee-ellipse',
  'lasso',
  'polygon-lasso',
])

/** Those that select with a brush. */
export const selectingBrushes: ReadonlySet<string> = new Set(['quick-select', 'selection-brush'])

export const brushTools: ReadonlySet<string> = new Set([
  'brush',
  'eraser',
  'clone-stamp',
  'healing',
  'dodge',
  'burn',
  'effects-brush',
])

/** The sign of the pointer over the stage. Brushes draw their own. */
export function toolCursor(tool: string, isPanning: boolean, brushSize: number): string {
  // Panning is tested first so that it wins over whichever tool is chosen, brushes included.
  if (isPanning || tool === 'hand') return 'grab'
  if (tool === 'zoom') return 'zoom-in'
  if (tool === 'text') return 'text'
  // The system pointer is hidden only while the brush has a size; at 0 a crosshair keeps the spot
  // visible.
  if (brushTools.has(tool)) return brushSize > 0 ? 'none' : 'crosshair'
  return crosses.has(tool) ? 'crosshair' : 'default'
}
