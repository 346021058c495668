import { Command } from 'cmdk'
import { Search, type LucideIcon } from 'lucide-react'
import { Dialog } from 'radix-ui'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Kbd } from './Kbd'
import { matchedParts } from './optionSearch'
import { keepsOpen } from './overlayFocus'
import { Progress } from './Progress'

export type PaletteItem = {
  id: string
  label: string
  /** Tells apart what has the same name. */
  detail?: string
  /** What kind of thing it is, or the shortcut that does the same. */
  note?: string
  icon: LucideIcon
  onSelect: () => void
}

type Props = {
  label: string
  query: string
  onQueryChange: (query: string) => void
  /** In the order to show; groups without entries are left out. */
  groups: { heading: string; items: PaletteItem[] }[]
  isSearching?: boolean
  /** What could not be searched; the rest is shown all the same. */
  problem?: string
  /** Said where nothing fits, in place of the usual words. */
  nothing?: string
  onClose: () => void
}

const valueOf = (heading: string, { id }: PaletteItem) => `${heading} ${id}`
const movingKeys = new Set(['ArrowDown', 'ArrowUp', 'Home', 'End'])

/** One field that finds anything, by keyboard alone. */
export function CommandPalette({
  label,
  query,
  onQueryChange,
  groups,
  isSearching = false,
  problem,
  nothing,
  onClose,
}: Props) {
  const { t } = useTranslation('common')
  const shown = groups.filter((group) => group.items.length > 0)
  const [marked, setMarked] = useState('')
  // What arrives late may stand first: until the person moves on, the first entry is the one that Enter opens.
  const [movedIn, setMovedIn] = useState<string>()
  const first = shown[0] ? valueOf(shown[0].heading, shown[0].items[0]!) : ''
  const move = () => setMovedIn(query)
  return (
    <Dialog.Root open onOpenChange={(isOpen) => !isOpen && onClose()}>
      <Dialog.Portal>
        <Dialog.Overlay className="fixed inset-0 z-modal animate-fade bg-scrim" />
        <Dialog.Content
          aria-modal
          aria-describedby={undefined}
          onInteractOutside={(event) => keepsOpen(event) && event.preventDefault()}
          className="fixed inset-x-2 top-[max(.5rem,var(--safe-area-inset-top),var(--inset-top,0px))] z-modal mx-auto max-w-160 animate-pop overflow-hidden rounded-xl bg-popover text-popover-foreground shadow-lg sm:top-[20dvh]"
        >
          <Dialog.Title className="sr-only">{label}</Dialog.Title>
          <Command
            shouldFilter={false}
            loop
            label={label}
            value={movedIn === query ? marked : first}
            onValueChange={setMarked}
            onKeyDown={(event) => movingKeys.has(event.key) && move()}
          >
            <div className="flex h-12 items-center gap-3 border-b px-4">
              {isSearching ? (
                <Progress variant="ring" size={18} label={t('searching', 'Searching')} />
              ) : (
                <Search size={18} className="shrink-0 text-subtle-foreground" aria-hidden />
              )}
              <Command.Input
                autoFocus
                value={query}
                onValueChange={onQueryChange}
                placeholder={label}
                className="h-full min-w-0 flex-1 bg-transparent text-base outline-none"
              />
              <button type="button" aria-label={t('close', 'Close')} tabIndex={-1} onClick={onClose}>
                <Kbd keys="esc" />
              </button>
            </div>
            <Command.List
              label={label}
              onPointerMove={({ target }) => target instanceof Element && target.closest('[cmdk-item]') && move()}
              className="max-h-[min(26rem,60dvh)] overflow-y-auto overscroll-contain p-1.5"
            >
              {problem && (
                <p role="alert" className="px-2.5 py-2 text-sm text-red-text">
                  {problem}
                </p>
              )}
              {!isSearching && !problem && (
                <Command.Empty className="px-2.5 py-6 text-center text-sm text-muted-foreground">
                  {nothing ?? t('palette.nothing', 'Nothing found for “{{query}}”', { query })}
                </Command.Empty>
              )}
              {shown.map(({ heading, items }) => (
                <Command.Group
                  key={heading}
                  heading={heading}
                  className="[&_[cmdk-group-heading]]:px-2.5 [&_[cmdk-group-heading]]:pt-2 [&_[cmdk-group-heading]]:pb-1 [&_[cmdk-group-heading]]:text-xs [&_[cmdk-group-heading]]:text-subtle-foreground"
                >
                  {items.map((item) => (
                    <Command.Item
                      key={item.id}
                      value={valueOf(heading, item)}
                      onSelect={item.onSelect}
                      className="flex h-9 items-center gap-3 rounded-sm px-2.5 text-sm aria-selected:bg-accent pointer-coarse:h-11"
                    >
                      <item.icon size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
                      <span className="min-w-0 flex-1 truncate">
                        {matchedParts(item.label, query).map(({ text, isMatch }, index) =>
                          isMatch ? (
                            <b key={index} className="font-semibold">
                              {text}
                            </b>
                          ) : (
                            text
                          ),
                        )}
                        {item.detail && <span className="ms-2 text-subtle-foreground">{item.detail}</span>}
                      </span>
                      {item.note && <span className="shrink-0 text-xs text-subtle-foreground">{item.note}</span>}
                    </Command.Item>
                  ))}
                </Command.Group>
              ))}
            </Command.List>
          </Command>
        </Dialog.Content>
      </Dialog.Portal>
    </Dialog.Root>
  )
}
