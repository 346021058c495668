/*
 * Draws one entry of the navigation as a row that can be dragged by its handle and switched on or
 * off. It keeps no order or switch value of its own: dragging is reported to the surrounding
 * `DragArea`, and a flip goes out through `onSwitch`. An entry that is off can't be dragged, and
 * its handle turns invisible but still takes up its space, so the names stay aligned.
 */
import { useSortable } from '@dnd-kit/react/sortable'
import { GripVertical } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OfferedEntry } from '~/shared/nav/featureContext'
import { alwaysOnNavItems, navItemId } from '~/shared/nav/navItems'
import { classes } from '~/shared/ui/classes'
import { Switch } from '~/shared/ui/Switch'

type Props = {
  entry: OfferedEntry
  /**
   * The id of the group the row is drawn in, and `index` its place in that group's order. Both
   * have to follow the order on screen, also during a drag, because sorting is worked out from
   * them.
   */
  group: string
  index: number
  /** Switched off: it keeps its place and cannot be moved. */
  disabled: boolean
  /**
   * Gets the new value of the switch, the opposite sense of `disabled`: true means that the entry
   * is shown.
   */
  onSwitch: (isOn: boolean) => void
}

export function SidebarCustomiseItem({ entry, group, index, disabled, onSwitch }: Props) {
  const { t } = useTranslation('ui-settings')
  const id = navItemId(entry)
  // `type` and `accept` are both `entry`, so rows sort among each other, and the group's drop zone
  // accepts the same type. A different word here would stop entries from being dropped there.
  const { ref, handleRef, isDragging } = useSortable({ id, index, group, disabled, type: 'entry', accept: 'entry' })
  const name = t(entry.label.key, entry.label.english)
  return (
    <li
      ref={ref}
      className={classes(
        'flex min-h-11 items-center gap-3 bg-card ps-2 pe-4 text-sm first:rounded-t-lg last:rounded-b-lg',
        isDragging && 'opacity-40',
        disabled && 'opacity-70',
      )}
    >
      <button
        ref={handleRef}
        type="button"
        disabled={disabled}
        aria-label={t('navigation.move', 'Move {{name}}', { name })}
        className="touch-target relative flex size-6 cursor-grab touch-none items-center justify-center rounded-xs text-subtle-foreground hover:text-foreground disabled:invisible"
      >
        <GripVertical size={16} aria-hidden />
      </button>
      <span className="size-4 shrink-0 text-subtle-foreground">
        {entry.icon && <entry.icon size={16} aria-hidden />}
      </span>
      <span className="min-w-0 truncate font-medium">{name}</span>
      <span dir="ltr" className="min-w-0 flex-1 truncate font-mono text-2xs text-subtle-foreground">
        {id}
      </span>
      <Switch
        hideLabel
        label={t('navigation.show', 'Show {{name}}', { name })}
        value={!disabled}
        onChange={onSwitch}
        disabled={alwaysOnNavItems.has(id)}
      />
    </li>
  )
}
