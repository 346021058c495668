import { Check, ChevronRight, Lock } from 'lucide-react'
import type { ContextMenu, DropdownMenu } from 'radix-ui'
import { Fragment, useRef, useState, type KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { inLine } from '~/packages/core/languages/inLine'
import { classes } from './classes'
import { edgeRoom } from './edgeRoom'
import { isItem, isSection, needsSearch, shownEntries, type MenuEntry, type MenuItem } from './menuEntries'
import { shortcutText } from './shortcut'
import { useMatchMedia } from './useMatchMedia'

/** Both kinds of menu are made of the same parts. */
export type MenuParts = typeof DropdownMenu | typeof ContextMenu

type Props = { parts: MenuParts; entries: MenuEntry[] }

export const menuSurface =
  'z-popover min-w-52 max-w-80 overflow-y-auto overscroll-contain rounded-lg bg-popover p-1 text-popover-foreground shadow-md outline-none animate-pop data-[state=closed]:animate-leave max-h-(--radix-popper-available-height)'

const row =
  'flex min-h-8 w-full items-center gap-2.5 rounded-sm px-2 py-1 text-start text-sm outline-none select-none data-disabled:opacity-50 data-highlighted:bg-accent data-highlighted:text-accent-foreground data-[state=open]:bg-accent pointer-coarse:min-h-11'

export function MenuContent({ parts, entries }: Props) {
  const { t } = useTranslation('common')
  const [search, setSearch] = useState('')
  const field = useRef<HTMLInputElement>(null)
  const hasSearch = needsSearch(entries)
  const shown = shownEntries(entries, search)

  /** Typing always lands in the search field, also after the pointer has moved the focus to an entry. */
  const steerKeys = (event: KeyboardEvent<HTMLElement>) => {
    const input = field.current
    if (!input || !event.currentTarget.contains(event.target as Node)) return
    const items = event.currentTarget.querySelectorAll<HTMLElement>('[role^="menuitem"]:not([data-disabled])')
    const isInField = event.target === input
    if (event.key.length === 1 && !event.metaKey && !event.ctrlKey && (isInField || event.key !== ' ')) {
      event.stopPropagation()
      input.focus()
    } else if (isInField && (event.key === 'ArrowDown' || event.key === 'ArrowUp')) {
      event.preventDefault()
      event.stopPropagation()
      items[event.key === 'ArrowDown' ? 0 : items.length - 1]?.focus()
    } else if (isInField && event.key === 'Enter') {
      event.preventDefault()
      items[0]?.click()
    } else if (isInField && event.key !== 'Escape' && event.key !== 'Tab') {
      event.stopPropagation()
    } else if (event.key === 'ArrowUp' && event.target === items[0]) {
      event.preventDefault()
      event.stopPropagation()
      input.focus()
    }
  }

  return (
    <div onKeyDownCapture={hasSearch ? steerKeys : undefined}>
      {hasSearch && (
        <input
          ref={field}
          autoFocus
          value={search}
          onChange={(event) => setSearch(event.target.value)}
          placeholder={t('menu.search', 'Search')}
          aria-label={t('menu.search', 'Search')}
          className="sticky -top-1 z-sticky -mx-1 mb-1 h-9 w-[calc(100%+.5rem)] border-b bg-popover px-3 text-sm outline-none pointer-coarse:text-lg"
        />
      )}
      {hasSearch && shown.length === 0 && (
        <p className="px-2 py-3 text-sm text-muted-foreground">{t('menu.noMatch', 'Nothing matches')}</p>
      )}
      {shown.map((entry, index) => {
        if (entry === 'line') return <parts.Separator key={`line ${index}`} className="-mx-1 my-1 h-px bg-border" />
        if (isSection(entry)) return <Fragment key={`section ${index}`}>{entry.section}</Fragment>
        if (!isItem(entry)) {
          return (
            <parts.Label key={entry.heading} className="px-2 pt-1.5 pb-1 text-xs text-subtle-foreground">
              {entry.heading}
            </parts.Label>
          )
        }
        return <Entry key={`${entry.label} ${index}`} parts={parts} item={entry} />
      })}
    </div>
  )
}

/** The entry is gone by the time that what it opened closes again: the focus then belongs to the menu's button. */
function focusMenuButton() {
  document.querySelector<HTMLElement>('button[aria-haspopup="menu"][data-state="open"]')?.focus()
}

function Entry({ parts, item }: { parts: MenuParts; item: MenuItem }) {
  const { disabled, danger, checked, href, entries, isLocked } = item
  const onSelect = (event: Event) => {
    if (item.staysOpen) event.preventDefault()
    else focusMenuButton()
    item.onSelect?.()
  }
  const look = classes(
    row,
    danger && 'text-red-text data-highlighted:text-red-text',
    isLocked && 'opacity-70 data-highlighted:opacity-100',
  )
  if (entries) {
    return (
      <parts.Sub>
        <parts.SubTrigger disabled={disabled} className={look}>
          <Words item={item} />
          <ChevronRight size={14} className="shrink-0 text-subtle-foreground" aria-hidden />
        </parts.SubTrigger>
        <SubContent parts={parts} entries={entries} />
      </parts.Sub>
    )
  }
  if (checked !== undefined) {
    return (
      <parts.CheckboxItem checked={checked} disabled={disabled} onSelect={onSelect} className={look}>
        <Words item={item} />
        <Check size={16} className={classes('shrink-0 text-primary-text', !checked && 'invisible')} aria-hidden />
      </parts.CheckboxItem>
    )
  }
  return (
    <parts.Item disabled={disabled} onSelect={onSelect} className={look} asChild={href !== undefined}>
      {href === undefined ? (
        <Words item={item} />
      ) : (
        <Link to={href}>
          <Words item={item} />
        </Link>
      )}
    </parts.Item>
  )
}

function SubContent({ parts, entries }: Props) {
  // A phone has no room beside a menu: there the entries open over it, below the one that they belong to.
  const hasRoom = useMatchMedia('(min-width: 40rem)')
  const place = hasRoom ? { sideOffset: 4 } : { sideOffset: -200, alignOffset: 44 }
  return (
    <parts.Portal>
      <parts.SubContent {...place} collisionPadding={edgeRoom()} className={menuSurface}>
        <MenuContent parts={parts} entries={entries} />
      </parts.SubContent>
    </parts.Portal>
  )
}

function Words({ item: { icon: Icon, mark, label, text, shortcut, danger, isLocked } }: { item: MenuItem }) {
  return (
    <>
      {mark}
      {Icon && <Icon size={16} className={classes('shrink-0', !danger && 'text-subtle-foreground')} aria-hidden />}
      <span className="min-w-0 flex-1">
        <span className="block truncate">{inLine(label)}</span>
        {text && <span className="block text-xs text-muted-foreground">{text}</span>}
      </span>
      {shortcut && <span className="text-xs text-subtle-foreground">{shortcutText(shortcut)}</span>}
      {isLocked && <Lock size={14} className="shrink-0 text-subtle-foreground" aria-hidden />}
    </>
  )
}
