/*
 * Places, sizes, turns and fades the chosen elements, and offers to align, spread, flip and lock
 * them. The buttons run a finished change through design.run, while the number fields hand their
 * values to ElementNumber as a write for one element or as a change for all. Several elements are
 * moved as one frame, with the same distance for all that are free. Sizes go through boxPatches,
 * whose patches may reach further elements, and are then gathered into one change. Changes read
 * the elements from the store when they run, not from the last render.
 */
import {
  AlignHorizontalSpaceAround,
  AlignVerticalSpaceAround,
  Link2,
  Lock,
  LockOpen,
  type LucideIcon,
} from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { alignSelection, distributeSelection, flipSelection } from '~/modules/canvas/commands/align'
import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import { layoutAround } from '~/modules/canvas/commands/autoLayout'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { Patches } from '~/modules/canvas/document/withFollowing'
import { isInFlow } from '~/shared/drawing/settling/layOutFrame'
import {
  AlignBottomIcon,
  AlignCenterIcon,
  AlignLeftIcon,
  AlignMiddleIcon,
  AlignRightIcon,
  AlignTopIcon,
  FlipHorizontalIcon,
  FlipVerticalIcon,
} from '~/shared/drawing/panels/editorIcons'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { elementMatrix } from '~/shared/drawing/page/elementGeometry'
import { boxAfter, unionOf } from '~/shared/drawing/vectors/geometry'
import { useCanvasEditor, usePlacedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { boxPatches } from '~/modules/canvas/stage/boxPatches'
import { resizeRulesOf } from '~/modules/canvas/stage/resizeRules'
import { wrappedAt } from '~/modules/canvas/text/joinLines'
import { type Text, text } from '~/packages/core/text'
import { IconButton } from '~/shared/ui/IconButton'
import { ElementNumber } from './ElementNumber'
import { InspectorSection } from './InspectorSection'

/**
 * An icon, its words and a function that builds the change without running it. AlignRow supplies
 * the store, the page and the ids, and the entry adds its own direction as the last argument.
 */
type Arrangement = [LucideIcon, Text, (...chosen: [DesignStore, string, string[]]) => Change]

const alignments: Arrangement[] = [
  [AlignLeftIcon, text('editor:align.left', 'Align left'), (...chosen) => alignSelection(...chosen, 'left')],
  [AlignCenterIcon, text('editor:align.center', 'Align center'), (...chosen) => alignSelection(...chosen, 'center')],
  [AlignRightIcon, text('editor:align.right', 'Align right'), (...chosen) => alignSelection(...chosen, 'right')],
  [AlignTopIcon, text('editor:align.top', 'Align top'), (...chosen) => alignSelection(...chosen, 'top')],
  [AlignMiddleIcon, text('editor:align.middle', 'Align middle'), (...chosen) => alignSelection(...chosen, 'middle')],
  [AlignBottomIcon, text('editor:align.bottom', 'Align bottom'), (...chosen) => alignSelection(...chosen, 'bottom')],
]
/**
 * Kept apart from the alignments, as these make sense only from three elements on.
 */
const spreads: Arrangement[] = [
  [
    AlignHorizontalSpaceAround,
    text('editor:align.spreadAcross', 'Spread evenly across'),
    (...chosen) => distributeSelection(...chosen, 'horizontal'),
  ],
  [
    AlignVerticalSpaceAround,
    text('editor:align.spreadDown', 'Spread evenly down'),
    (...chosen) => distributeSelection(...chosen, 'vertical'),
  ],
]
/**
 * Also a list of its own, because flipping hangs on another permission than aligning.
 */
const flips: Arrangement[] = [
  [
    FlipHorizontalIcon,
    text('editor:position.flipAcross', 'Flip horizontally'),
    (...chosen) => flipSelection(...chosen, 'horizontal'),
  ],
  [
    FlipVerticalIcon,
    text('editor:position.flipDown', 'Flip vertically'),
    (...chosen) => flipSelection(...chosen, 'vertical'),
  ],
]

function AlignRow({ ids }: { ids: string[] }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const { pageId } = design.state.get()
  // One element that may be turned is enough to offer the flips for the whole selection.
  const canFlip = ids.some((id) => design.may(id, 'rotate'))
  // Two elements have a single gap between them, so there is nothing to even out until a third is
  // chosen.
  const offered = [...alignments, ...(ids.length > 2 ? spreads : []), ...(canFlip ? flips : [])]
  // Left and right mean the same in any language, so the row keeps its direction even where the
  // text runs from right to left.
  return (
    <div className="flex flex-wrap pointer-coarse:[&>button]:size-10" dir="ltr">
      {offered.map(([icon, label, arrange]) => (
        <IconButton
          key={label.key}
          size="sm"
          icon={icon}
          label={t(label.key, label.english)}
          onClick={() => design.run(arrange(design.store, pageId, ids))}
        />
      ))}
    </div>
  )
}

/**
 * Made once and given to updateElements as the words for the change of place.
 */
const moveLabel = text('editor:history.move', 'Move')

/** The box around several elements in the container where they lie. */
const frameAround = (elements: CanvasElement[]) =>
  unionOf(elements.map((element) => boxAfter(elementMatrix(element), element.width ?? 0, element.height ?? 0)))

/** By themselves, as nothing else here changes while something is moved. */
function PlaceFields({ disabled }: { disabled: boolean }) {
  const { store, state } = useCanvasEditor().design
  const placed = usePlacedElements()
  // What is locked stays where it is, and is no part of the frame that moves.
  const free = placed.filter(({ locked }) => !locked)
  // A single element needs no frame and shows its own place. If all are locked, the frame falls
  // back to the whole selection, so that the fields still have a place to show.
  const frame = placed.length > 1 ? frameAround(free.length > 0 ? free : placed) : undefined
  /** All go the same way, so that they stay arranged. */
  const moveTo = (axis: 'x' | 'y') => (value: number) => {
    // Read afresh on each call, since a number typed just before may have moved them already. An
    // id that is no longer in the store drops out.
    const now = free.flatMap(({ id }) => store.find(id) ?? [])
    // The typed number is where the edge of the frame should be. With upright elements at x 10 and
    // 30, typing 50 gives a way of 40 and puts them at 50 and 70.
    const way = value - (frameAround(now)?.[axis] ?? 0)
    const ids = now.map(({ id }) => id)
    return updateElements(store, state.get().pageId, ids, (one) => ({ [axis]: (one[axis] ?? 0) + way }), moveLabel)
  }
  // The spread comes last and adds shown and change for a frame, so several elements are set
  // through moveTo. With one element there is no frame, and read and write do the work.
  return (['x', 'y'] as const).map((axis) => (
    <ElementNumber
      key={axis}
      label={axis.toUpperCase()}
      disabled={disabled}
      elements={placed}
      read={(element) => element[axis] ?? 0}
      write={(value) => ({ [axis]: value })}
      {...(frame && { shown: Math.round(frame[axis] * 100) / 100, change: moveTo(axis) })}
    />
  ))
}

/**
 * Lock, flow and proportions are worked out over the whole selection: some is used where one
 * element is enough to offer or to forbid, every where a button has to show a state that all
 * share.
 */
export function PositionSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { design, designPermissions, guardedToggleLock, isEndless } = useCanvasEditor()
  const canLock = elements.some((element) => designPermissions.canOnElement(element, 'move'))
  const { store, state } = design
  const { pageId } = state.get()
  const ids = elements.map(({ id }) => id)
  // A mixed selection counts as not locked, so the button shows an open lock and offers to lock.
  const isLocked = elements.every(({ locked }) => locked)
  // The layout decides where an element in the flow lies, so one such element takes away the align
  // buttons and disables X and Y. Width and height are not switched off by this.
  const isInLayout = elements.some((element) => isInFlow(element, layoutAround(store, element)))
  const isProportional = elements.every(({ lockAspectRatio }) => lockAspectRatio)

  /** Proportions are kept where a drag would keep them. */
  const resize = (side: 'width' | 'height') => (value: number) => {
    // Each element gets the typed size for itself; the frame around the selection plays no part
    // here, unlike for the place.
    const patches = elements.flatMap(({ id }): Patches => {
      const element = store.find(id)
      if (!element) return []
      const { x = 0, y = 0, width = 1, height = 1, lockAspectRatio } = element
      // A side of zero or without a value counts as 1, so that nothing is divided by zero.
      const scale = value / (element[side] || 1)
      const isEven = lockAspectRatio || resizeRulesOf(element).proportionalByDefault
      // An element of 200 by 100 that is set to a width of 300 has a scale of 1.5: with kept
      // proportions it becomes 300 by 150, otherwise 300 by 100. The computed key stands last, so
      // it replaces the old side.
      const size = isEven ? { width: width * scale, height: height * scale } : { width, height, [side]: value }
      // The origin x, y stays the same in the box that is asked for. What comes back is a list of
      // ids with patches, not just one patch for this element.
      const resized = boxPatches(store, pageId, element, { x, y, ...size })
      // Only text on unbroken lines that gets a new width of its own needs the step below. A new
      // height or an even scale leaves its wrapping alone.
      if (!element.noWrap || side !== 'width' || isEven) return resized
      const wrapped = wrappedAt(element, value)
      // The wrapping goes into the patch of the element itself and wins over equal fields there;
      // patches for others pass unchanged.
      return resized.map(([one, patch]) => [one, one === id ? { ...patch, ...wrapped } : patch])
    })
    // Two resized elements may both bring a patch for the same id. The map keeps the later one
    // whole and does not merge them, and the ids go to updateElements without doubles.
    const byId = new Map(patches)
    return updateElements(store, pageId, [...byId.keys()], ({ id }) => byId.get(id))
  }
  // Switches all elements to the same state: if one does not keep its proportions yet, all will.
  // Off is stored as undefined and not as false.
  const keepProportions = () =>
    design.run(updateElements(store, pageId, ids, { lockAspectRatio: !isProportional || undefined }))
  const lockWords = isLocked ? t('position.unlock', 'Unlock') : t('position.lock', 'Lock position')
  // Plain values are stored as undefined: a rotation of 0 and an opacity of 100 leave their field
  // unset, while 45 percent is stored as 0.45. On reading, a missing opacity counts as 1, and
  // anything above 1 shows as 100.
  return (
    <InspectorSection
      title={t('position.title', 'Position')}
      actions={
        canLock && (
          <>
            <IconButton
              size="sm"
              icon={Link2}
              label={t('position.proportions', 'Keep proportions')}
              aria-pressed={isProportional}
              disabled={isLocked}
              onClick={keepProportions}
            />
            <IconButton
              size="sm"
              icon={isLocked ? Lock : LockOpen}
              label={lockWords}
              aria-pressed={isLocked}
              onClick={() => guardedToggleLock(...ids)}
            />
          </>
        )
      }
    >
      {/* One alone is aligned to its page, and some have no edge. */}
      {!isInLayout && !(isEndless && ids.length < 2) && elements.some(({ id }) => design.may(id, 'move')) && (
        <AlignRow ids={ids} />
      )}
      <div className="grid grid-cols-2 gap-2">
        <PlaceFields disabled={isInLayout} />
        <ElementNumber
          label={t('widthMark', 'W')}
          elements={elements}
          read={({ width = 0 }) => width}
          change={resize('width')}
          min={1}
        />
        <ElementNumber
          label={t('heightMark', 'H')}
          elements={elements}
          read={({ height = 0 }) => height}
          change={resize('height')}
          min={1}
        />
        <ElementNumber
          label="∠"
          unit="°"
          elements={elements}
          read={({ rotation = 0 }) => rotation}
          write={(rotation) => ({ rotation: rotation || undefined })}
          decimals={1}
        />
        <ElementNumber
          label="◐"
          unit="%"
          min={0}
          max={100}
          decimals={0}
          elements={elements}
          read={({ opacity = 1 }) => Math.min(opacity, 1) * 100}
          write={(percent) => ({ opacity: percent === 100 ? undefined : percent / 100 })}
        />
      </div>
    </InspectorSection>
  )
}
