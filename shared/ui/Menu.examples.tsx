import { Copy, FolderInput, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button } from './Button'
import { ContextMenu } from './ContextMenu'
import { DropdownMenu } from './DropdownMenu'
import { HoverCard } from './HoverCard'
import type { MenuEntry } from './menuEntries'
import { MoreMenu } from './MoreMenu'
import { Popover } from './Popover'

const folders = [
  'Spring fair',
  'Packaging',
  'Press kit',
  'Labels',
  'Cards',
  'Menus',
  'Social',
  'Wholesale',
  'Kilns',
  'Havn',
]

export default function MenuExamples() {
  const [isCompact, setCompact] = useState(true)
  const entries: MenuEntry[] = [
    { label: 'Rename', icon: Pencil, shortcut: 'F2' },
    { label: 'Duplicate', icon: Copy, shortcut: '⌘D' },
    { label: 'Move to folder', icon: FolderInput, entries: folders.map((label) => ({ label })) },
    'line',
    { heading: 'Rows' },
    { label: 'Compact rows', checked: isCompact, onSelect: () => setCompact(!isCompact) },
    { label: 'Merge with a copy', text: 'There is no copy yet', disabled: true },
    'line',
    { label: 'Move to trash', icon: Trash2, shortcut: '⌫', danger: true },
  ]
  return (
    <div className="flex flex-wrap items-center gap-2">
      <MoreMenu entries={entries} />
      <DropdownMenu trigger={<Button>Folders</Button>} entries={folders.map((label) => ({ label }))} />
      <Popover trigger={<Button>Popover</Button>} label="About this price">
        The March price holds for all 14 stores.
      </Popover>
      <HoverCard trigger={<Button variant="link">Nordhem Living</Button>}>14 stores, two open invoices</HoverCard>
      <ContextMenu entries={entries}>
        <div className="grid h-16 w-full place-items-center rounded-md border border-dashed text-sm text-muted-foreground">
          Right click here
        </div>
      </ContextMenu>
    </div>
  )
}
