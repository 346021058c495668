import { Ellipsis } from 'lucide-react'
import { DropdownMenu as Primitive } from 'radix-ui'
import { useEffect, useEffectEvent, useRef, type RefObject } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DropdownMenuProps } from './DropdownMenu'
import { edgeRoom } from './edgeRoom'
import type { Opened } from './lateOverlay'
import { MenuContent, menuSurface } from './MenuContent'
import { needsSearch, type MenuEntry } from './menuEntries'
import { usePhysicalSide } from './sides'
import { keepWriting } from './overlayFocus'
import { useOverflowMenu } from './useOverflowMenu'
import { useReadingDirection } from './useReadingDirection'

/** The menu itself, with all that it takes to place it and to walk it by keys. */
export function OpenedMenu({
  trigger,
  entries,
  align = 'end',
  side = 'bottom',
  isOpen,
  defaultOpen,
  onOpenChange,
}: Opened<DropdownMenuProps>) {
  const physicalSide = usePhysicalSide(side)
  const button = useRef<HTMLButtonElement>(null)
  return (
    // Pages for visitors have nothing around them that would say it.
    <Primitive.Root
      modal={false}
      dir={useReadingDirection()}
      open={isOpen}
      defaultOpen={defaultOpen}
      onOpenChange={onOpenChange}
    >
      <Primitive.Trigger ref={button} asChild>
        {trigger}
      </Primitive.Trigger>
      <Primitive.Portal>
        <Primitive.Content
          side={physicalSide}
          align={align}
          sideOffset={4}
          collisionPadding={edgeRoom()}
          onCloseAutoFocus={keepWriting}
          className={menuSurface}
        >
          {needsSearch(entries) ? (
            <MenuContent parts={Primitive} entries={entries} />
          ) : (
            <FittingMenu entries={entries} button={button} />
          )}
        </Primitive.Content>
      </Primitive.Portal>
    </Primitive.Root>
  )
}

/** What has no room on the screen stands behind "More". */
function FittingMenu({ entries, button }: { entries: MenuEntry[]; button: RefObject<Element | null> }) {
  const { t } = useTranslation('common')
  const { visibleActions, overflowActions, onMenuOpen } = useOverflowMenu(entries, button)
  const measure = useEffectEvent(onMenuOpen)
  useEffect(() => measure(), [])
  const more = overflowActions.length > 0 && { label: t('more', 'More'), icon: Ellipsis, entries: overflowActions }
  return <MenuContent parts={Primitive} entries={[...visibleActions, 'line', more]} />
}
