import { DropdownMenu } from 'radix-ui'
import { MenuContent } from './MenuContent'
import type { MenuEntry } from './menuEntries'

/** A group of a dropdown menu that arrives when the menu is open, with the line that parts it from those above. */
export function MenuSection({ entries }: { entries: MenuEntry[] }) {
  return (
    <>
      <DropdownMenu.Separator className="-mx-1 my-1 h-px bg-border" />
      <MenuContent parts={DropdownMenu} entries={entries} />
    </>
  )
}
