import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { keepFocus } from '~/shared/writing/keepFocus'

export type Tool = {
  id: string
  /** The room that it takes, in pixels. */
  width: number
  drawn: ReactNode
  /** The same in a menu, where there is no room for it. */
  entry?: MenuEntry
  /** Begins another group. */
  isFirst?: boolean
}

type Button = {
  id: string
  icon: LucideIcon
  label: string
  run: () => void
  shortcut?: string
  isOn?: boolean
  disabled?: boolean
  isFirst?: boolean
}

/** A button of the row of tools. The press leaves the focus in what is written. */
export const toolButton = ({ id, icon, label, run, shortcut, isOn, disabled, isFirst }: Button): Tool => ({
  id,
  width: 32,
  isFirst,
  drawn: (
    <IconButton
      size="sm"
      {...keepFocus}
      icon={icon}
      label={label}
      shortcut={shortcut}
      aria-pressed={isOn}
      disabled={disabled}
      onClick={run}
    />
  ),
  entry: { label, icon, shortcut, disabled, checked: isOn, onSelect: run },
})

type Menu = Pick<Button, 'id' | 'icon' | 'label' | 'isFirst'> & { entries: MenuEntry[] }

export const toolMenu = ({ id, icon, label, entries, isFirst }: Menu): Tool => ({
  id,
  width: 32,
  isFirst,
  drawn: <DropdownMenu align="start" entries={entries} trigger={<IconButton size="sm" icon={icon} label={label} />} />,
  entry: { label, icon, entries },
})
