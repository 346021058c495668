/*
 * Draws one row of the layer tree and turns clicks, drags and renaming into calls on the `actions`
 * it is given. The row itself holds just two passing states: where a dragged layer would land, and
 * whether its name is being edited. Changes to the photo go out through `actions` and come back as
 * a new `row`. Buttons inside the row stop their clicks from bubbling, because a click on the row
 * chooses the layer.
 */
import {
  CornerLeftDown,
  Crop,
  Eclipse,
  Eye,
  EyeOff,
  Lock,
  LockOpen,
  Package,
  SlidersHorizontal,
  Sparkle,
} from 'lucide-react'
import { type DragEvent, memo, useState } from 'react'
import type { DropPlace } from '~/modules/photos/document/layerCommands'
import type { LayerPanelRow } from '~/modules/photos/model/layerRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { ContextMenu } from '~/shared/ui/ContextMenu'
import { FoldMark } from '~/shared/ui/FoldMark'
import { IconButton } from '~/shared/ui/IconButton'
import { LayerPicture } from './LayerPicture'
import { PaintSwatch } from './PaintSwatch'
import type { useLayerActions } from './useLayerActions'
import { treeIndent } from '~/shared/ui/treeIndent'

/**
 * The layer commands plus what the list alone can do, since choosing a range and folding depend on
 * which rows are shown.
 */
export type RowActions = ReturnType<typeof useLayerActions> & {
  /**
   * Takes just the modifier keys, so that key presses and menus can call it without a real mouse
   * event.
   */
  choose: (id: string, event: { shiftKey: boolean; metaKey: boolean; ctrlKey: boolean }) => void
  fold: (id: string) => void
  drop: (place: DropPlace) => void
  /** Opens what can be set of a mark. */
  showPart: (id: string, section: string) => void
  retry: () => void
}

type Props = {
  row: LayerPanelRow
  depth: number
  isOpen: boolean
  isChosen: boolean
  isFocusable: boolean
  isMissing: boolean
  isReadOnly: boolean
  actions: RowActions
}

/**
 * A type of its own lets a row tell a dragged layer from files or text dragged over it.
 */
const layerType = 'application/x-layer'

/**
 * Turns the pointer's height within the row into a drop place. In a row 40 pixels high, a pointer
 * at 12 gives a share of 0.3: 'into' for a group, 'above' for a plain layer. A group keeps its
 * outer quarters for above and below, so layers can still be placed next to it.
 */
function placeIn(event: DragEvent<HTMLElement>, isGroup: boolean): DropPlace['place'] {
  const { top, height } = event.currentTarget.getBoundingClientRect()
  const share = (event.clientY - top) / height
  if (isGroup && share > 0.25 && share < 0.75) return 'into'
  return share < 0.5 ? 'above' : 'below'
}

/**
 * The input is uncontrolled, and losing focus is the one way it reports a name. Enter and Escape
 * both end in a blur, so `onName` has a single path.
 */
function NameField({ name, onName }: { name: string; onName: (name: string) => void }) {
  const { t } = useTranslation('photos')
  return (
    <input
      // The person has just asked for it.
      // oxlint-disable-next-line jsx-a11y/no-autofocus
      autoFocus
      aria-label={t('name', 'Name')}
      defaultValue={name}
      onFocus={({ target }) => target.select()}
      onClick={(event) => event.stopPropagation()}
      onBlur={({ target }) => onName(target.value)}
      onKeyDown={(event) => {
        // Otherwise the tree above would take the arrow keys, move the choice or fold a group, and
        // keep the caret from moving.
        event.stopPropagation()
        // Puts the old name back before the blur below reports it; `rename` then finds nothing
        // changed and adds no step.
        if (event.key === 'Escape') event.currentTarget.value = name
        if (event.key === 'Enter' || event.key === 'Escape') event.currentTarget.blur()
      }}
      className="h-7 min-w-0 flex-1 rounded-sm border border-primary bg-card px-1.5 text-sm outline-none pointer-coarse:text-lg"
    />
  )
}

/** What a layer has besides its picture. Each mark leads to where it is set. */
function LayerMarks({ row, onShow }: { row: LayerPanelRow; onShow: (section: string) => void }) {
  const { t } = useTranslation('photos')
  // Each test gives either a mark or false, and the filter drops the false ones. An adjustment
  // layer gets no adjustments mark, as its picture already shows its kind. `section` doubles as
  // the React key, so it must differ between marks.
  const marks = [
    row.isFitted && { icon: Package, label: t('fitting.isFitted', 'Shows a fitted design'), section: 'fitted' },
    row.hasPsdMask && { icon: Eclipse, label: t('hasMask', 'Has a mask'), section: 'mask' },
    row.hasEffects && { icon: Sparkle, label: t('hasEffects', 'Has effects'), section: 'effects' },
    row.hasAdjustments &&
      row.type !== 'adjustment-layer' && {
        icon: SlidersHorizontal,
        label: t('hasAdjustments', 'Has adjustments'),
        section: 'adjust',
      },
    row.isCropped && { icon: Crop, label: t('cropped', 'Cropped'), section: 'crop' },
  ].filter((mark) => mark !== false)
  return marks.map(({ icon, label, section }) => (
    <IconButton
      key={section}
      size="xs"
      tabIndex={-1}
      icon={icon}
      label={label}
      onClick={(event) => {
        // Showing a part chooses the layer itself; the row's own click would choose again and,
        // with a modifier key held, could undo that.
        event.stopPropagation()
        onShow(section)
      }}
    />
  ))
}

export const LayerRow = memo(function LayerRow(props: Props) {
  const { row, depth, isOpen, isChosen, isFocusable, isMissing, isReadOnly, actions } = props
  const { t } = useTranslation('photos')
  const [target, setTarget] = useState<DropPlace['place']>()
  const [isNaming, setNaming] = useState(false)
  const { id, name, visible, locked, children, clippingMask } = row
  // Double click and the menu both come through here, so a read-only photo never opens the name
  // field.
  const startRename = () => !isReadOnly && setNaming(true)

  const line = (
    // The arrow keys of the whole list are heard above.
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events
    <div
      role="treeitem"
      aria-label={name}
      aria-level={depth + 1}
      aria-selected={isChosen}
      aria-expanded={children && isOpen}
      tabIndex={isFocusable ? 0 : -1}
      draggable={!isReadOnly && !isNaming}
      onClick={(event) => actions.choose(id, event)}
      onContextMenu={(event) =>
        !isChosen && actions.choose(id, { ...event, shiftKey: false, metaKey: false, ctrlKey: false })
      }
      onDoubleClick={startRename}
      onDragStart={(event) => {
        // A drop moves the chosen layers, not the one named in the drag data, so an unchosen row
        // has to be chosen before it is dragged. A row already chosen keeps the whole choice, and
        // all of it moves together.
        if (!isChosen) actions.choose(id, event)
        event.dataTransfer.setData(layerType, id)
        event.dataTransfer.effectAllowed = 'move'
      }}
      onDragOver={(event) => {
        // During a drag over the row the browser reveals the types but not the data. Returning
        // without `preventDefault` leaves the drag unaccepted by this row.
        if (!event.dataTransfer.types.includes(layerType)) return
        // Browsers refuse a drop unless the dragover event is cancelled.
        event.preventDefault()
        setTarget(placeIn(event, children !== undefined))
      }}
      onDragLeave={() => setTarget(undefined)}
      onDrop={(event) => {
        event.preventDefault()
        setTarget(undefined)
        // The place is worked out again from the drop's own position, so it doesn't hang on the
        // last state set. `id` is the row dropped on, not the layer being moved.
        actions.drop({ id, place: placeIn(event, children !== undefined) })
      }}
      className={classes(
        'group/row ring-inset-focus relative flex h-10 items-center gap-2 ps-2.5 pe-2 text-sm hover:bg-hover aria-selected:bg-primary-soft',
        target === 'into' && 'bg-primary-soft outline-1 -outline-offset-1 outline-primary',
      )}
    >
      {target && target !== 'into' && (
        <span className={classes('absolute inset-x-0 h-0.5 bg-primary', target === 'above' ? 'top-0' : 'bottom-0')} />
      )}
      <IconButton
        size="xs"
        tabIndex={-1}
        icon={visible ? Eye : EyeOff}
        label={visible ? t('hide', 'Hide') : t('show', 'Show')}
        disabled={isReadOnly}
        onClick={(event) => {
          // Hiding a layer should not choose it as well.
          event.stopPropagation()
          actions.toggleVisible(id)
        }}
      />
      <span className="shrink-0" style={{ width: treeIndent(depth) }} />
      {clippingMask && (
        <CornerLeftDown size={14} className="shrink-0 text-subtle-foreground" aria-label={t('clipped', 'Clipped')} />
      )}
      {children && (
        <button
          type="button"
          tabIndex={-1}
          aria-label={isOpen ? t('fold', 'Hide what is in it') : t('unfold', 'Show what is in it')}
          onClick={(event) => {
            // Folding leaves the choice of layers alone.
            event.stopPropagation()
            actions.fold(id)
          }}
          className="-mx-1 flex size-5 shrink-0 items-center justify-center text-muted-foreground"
        >
          <FoldMark isOpen={isOpen} size={14} />
        </button>
      )}
      <LayerPicture row={row} isMissing={isMissing} />
      {isNaming ? (
        <NameField
          name={name}
          onName={(next) => {
            // Closes the field first, so the row returns to its plain name even when `rename`
            // turns down an empty one.
            setNaming(false)
            actions.rename(id, next)
          }}
        />
      ) : (
        <span
          className={classes(
            'min-w-0 flex-1 truncate',
            isChosen && 'font-medium',
            !visible && 'text-subtle-foreground',
          )}
        >
          {name}
        </span>
      )}
      {isMissing ? (
        <Button
          size="xs"
          variant="ghost"
          title={t('missing.why', 'The image of this layer could not be loaded')}
          onClick={(event) => {
            event.stopPropagation()
            // Retries all missing images, not just the one of this layer.
            actions.retry()
          }}
        >
          {t('common:tryAgain', 'Try again')}
        </Button>
      ) : (
        <>
          {row.paint && <PaintSwatch {...row.paint} />}
          <LayerMarks row={row} onShow={(section) => actions.showPart(id, section)} />
        </>
      )}
      <span
        className={classes(
          'shrink-0',
          !locked &&
            'opacity-0 group-focus-within/row:opacity-100 group-hover/row:opacity-100 pointer-coarse:opacity-100',
        )}
      >
        <IconButton
          size="xs"
          tabIndex={-1}
          icon={locked ? Lock : LockOpen}
          label={locked ? t('unlock', 'Unlock') : t('lock', 'Lock')}
          disabled={isReadOnly}
          onClick={(event) => {
            event.stopPropagation()
            actions.toggleLocked(id)
          }}
        />
      </span>
    </div>
  )
  // Most entries act on the chosen layers. The row's context menu handler therefore chooses an
  // unchosen row first, with the modifier keys cleared so that it replaces the choice. Without
  // entries the row stands bare, with no menu around it.
  const entries = isReadOnly ? [] : actions.entriesOf(id, startRename)
  return entries.length > 0 ? <ContextMenu entries={entries}>{line}</ContextMenu> : line
})
