/*
 * Lists the pages of the open site and turns clicks into changes of it. Two ways lead back to the
 * website: `change` gets new content built on `now()`, while `replace` gets a whole site built on
 * `website.read()`, which is the way taken wherever menus are edited along with a page. The list
 * follows the `content` and `current` observables, so a handler changes the website and leaves the
 * rendering to them. Which row is being named, and which page was just added, is local state.
 */
import { useQuery } from '@tanstack/react-query'
import { ArrowDown, ArrowUp, Copy, Ellipsis, File, House, Menu, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useBuiltHistory } from '~/modules/create/services/builder/history/builtHistory'
import { addPage, copyPage, movePage, pageLabels, removePage, renamePage } from '~/modules/websites/content/pageChanges'
import { publishedSlugsQuery } from '~/modules/websites/publishing/sitesData'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { useWebsite, useWebsitePeople } from '~/modules/websites/screen/websiteEditor'
import { withoutPageInMenus, withPageInMenus } from '~/modules/websites/templates/menuLinks'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { type PageLock, usePageLocks } from '~/shared/builder/people/usePageLocks'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Input } from '~/shared/ui/Input'
import { showToast } from '~/shared/ui/showToast'

/**
 * Edits a name and reports once it is done: a string is a new name to store, `undefined` means
 * that the old one stays. It writes nothing itself, so the caller has to close the field in both
 * cases.
 */
function NameField({ name, onDone }: { name: string; onDone: (name: string | undefined) => void }) {
  const { t } = useTranslation('website')
  const [typed, setTyped] = useState(name)
  // Spaces around the name do not count. With the name “Home”, typing “ Home ” or only spaces
  // gives `undefined`, and “ About ” gives “About”.
  const finish = () => onDone(typed.trim() && typed.trim() !== name ? typed.trim() : undefined)
  return (
    <Input
      size="sm"
      autoFocus
      maxLength={80}
      aria-label={t('pages.name', 'Name of the page')}
      value={typed}
      onChange={setTyped}
      onFocus={(event) => event.currentTarget.select()}
      onBlur={finish}
      onKeyDown={(event) => {
        if (event.key === 'Enter') finish()
        // Leaves out `finish`, so what was typed is dropped.
        if (event.key === 'Escape') onDone(undefined)
      }}
    />
  )
}

type BadgeProps = { lockHolder: PageLock | null; isLockedByCurrentUser: boolean }

/** Who works on a page. */
function PageLockBadge({ lockHolder, isLockedByCurrentUser }: BadgeProps) {
  const { t } = useTranslation('website')
  // Somebody else on the page goes before the current user: with a `lockHolder` the badge shows
  // that name and colour, whatever the other flag says.
  if (!lockHolder && !isLockedByCurrentUser) return null
  return (
    <span className="flex min-w-0 items-center gap-1.5 text-xs font-normal text-muted-foreground">
      <span
        className="size-2 shrink-0 rounded-full bg-green"
        style={lockHolder ? { background: lockHolder.colour } : undefined}
      />
      <span className="truncate">{lockHolder?.userName ?? t('shared.pageLock.youreEditing', "You're editing")}</span>
    </span>
  )
}

/** The pages of a site in their order. */
export function PagesPanel() {
  const { t } = useTranslation('website')
  const website = useWebsite()
  const { isReadOnly } = usePageEditor()
  const { pages } = useObservable(website.content)
  const current = useObservable(website.current)
  const collaborators = useObservable(useWebsitePeople().others)
  const { getPageLockHolder } = usePageLocks({ collaborators, localUserId: useUserId() })
  // The “You're editing” badge appears only while others are here too; someone alone on the site
  // sees none.
  const isShared = collaborators.length > 0
  // The id of the row that shows a field in place of its button. One value for the list means that
  // two rows can't be renamed at once.
  const [renamed, setRenamed] = useState<string>()
  /** It comes into the menus with its name. */
  const [added, setAdded] = useState<string>()
  // Until the query answers, or where it has no entry, `online` is undefined and `rename` passes
  // an empty list of published slugs.
  const { data: [online] = [] } = useQuery(publishedSlugsQuery(useBuiltHistory().projectId))
  // Read at the moment of the click and not taken from the render, so a change made in between is
  // not overwritten by an older list.
  const now = () => website.content.get()

  const add = () => {
    // The id is made up front because three things need the same one: the new page, the view that
    // moves to it and the name field that opens on it.
    const id = crypto.randomUUID()
    website.change(pageLabels.add, addPage(now(), id, t('pages.new', 'New page'), website.read()), { show: id })
    setRenamed(id)
    setAdded(id)
  }
  const rename = (id: string, name: string) => {
    const site = website.read()
    // The first new name of an added page also puts it into the menus, and both go in as one
    // `replace`. For other pages the menus are not touched here, and the slugs that are online go
    // along to `renamePage`.
    if (id === added) website.replace(pageLabels.rename, withPageInMenus(renamePage(site, id, name), id))
    else website.change(pageLabels.rename, renamePage(now(), id, name, site, online?.published_slugs ?? []))
    setAdded(undefined)
  }
  const copy = (id: string, name: string) => {
    const copyId = crypto.randomUUID()
    const copied = copyPage(website.read(), id, copyId, t('pages.copyName', '{{name}} (copy)', { name }))
    const page = copied.pages.find((one) => one.id === copyId)
    const order = copied.pages.map((one) => one.id)
    // Takes only the new page and the order from the copied site, and the other pages from the
    // present content. If the copied order is a, a2, b and the content holds a, b, the joined list
    // a, b, a2 gets the places 0, 2, 1 and is sorted to a, a2, b.
    const all = [...now().pages, ...(page ? [page] : [])].sort((a, b) => order.indexOf(a.id) - order.indexOf(b.id))
    website.change(pageLabels.copy, { ...now(), pages: all }, { show: copyId })
  }
  const remove = (id: string, name: string) => {
    // The links in the menus are taken out while the page is still part of the site; then the page
    // goes. Both are one `replace`.
    website.replace(pageLabels.remove, removePage(withoutPageInMenus(website.read(), id), id))
    showToast({
      title: t('pages.deleted', '“{{name}}” was deleted', { name }),
      action: { label: t('common:undo', 'Undo'), onClick: website.history.undo },
    })
  }
  // The first page has the house icon, and neither “Move Up” nor the menu entry is offered for it.
  // With three pages the last has no “Move Down”, and with a single page there is nothing to
  // delete. Readers without the right to change get the list alone, where a double click does
  // nothing.
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-2 pb-4">
      <ol className="grid grid-cols-[minmax(0,1fr)] gap-0.5" aria-label={t('pages.title', 'Pages')}>
        {pages.map(({ id, name, slug }, index) => (
          <li
            key={id}
            className="group flex h-11 items-center gap-2 rounded-md ps-2.5 pe-1 hover:bg-hover has-aria-[current]:bg-primary-soft"
          >
            {renamed === id ? (
              <NameField
                name={name}
                onDone={(next) => {
                  // The field closes first and in any case; `rename` runs only for a name that
                  // differs.
                  setRenamed(undefined)
                  if (next) rename(id, next)
                }}
              />
            ) : (
              <button
                type="button"
                aria-current={id === current ? 'page' : undefined}
                onClick={() => website.show(id)}
                onDoubleClick={() => !isReadOnly && setRenamed(id)}
                className="flex min-w-0 flex-1 items-center gap-2.5 self-stretch text-start text-sm aria-[current]:font-medium aria-[current]:text-primary-text"
              >
                {index === 0 ? <House size={16} aria-hidden /> : <File size={16} aria-hidden />}
                <span className="min-w-0 flex-1 truncate">{name}</span>
                <PageLockBadge lockHolder={getPageLockHolder(id)} isLockedByCurrentUser={isShared && id === current} />
                <span className="max-w-24 truncate text-xs font-normal text-muted-foreground">/{slug}</span>
              </button>
            )}
            {!isReadOnly && renamed !== id && (
              <DropdownMenu
                align="end"
                entries={[
                  { label: t('pages.rename', 'Rename'), icon: Pencil, onSelect: () => setRenamed(id) },
                  { label: t('pages.duplicate', 'Duplicate'), icon: Copy, onSelect: () => copy(id, name) },
                  index > 0 && {
                    label: t(pageLabels.addToMenu.key, pageLabels.addToMenu.english),
                    icon: Menu,
                    onSelect: () => website.replace(pageLabels.addToMenu, withPageInMenus(website.read(), id)),
                  },
                  index > 0 && {
                    label: t('editor:layers.moveUp', 'Move Up'),
                    icon: ArrowUp,
                    onSelect: () => website.change(pageLabels.move, movePage(now(), id, -1)),
                  },
                  index < pages.length - 1 && {
                    label: t('editor:layers.moveDown', 'Move Down'),
                    icon: ArrowDown,
                    onSelect: () => website.change(pageLabels.move, movePage(now(), id, 1)),
                  },
                  pages.length > 1 && 'line',
                  pages.length > 1 && {
                    label: t('common:delete', 'Delete'),
                    icon: Trash2,
                    danger: true,
                    onSelect: () => remove(id, name),
                  },
                ]}
                trigger={
                  <IconButton size="xs" icon={Ellipsis} label={t('pages.more', 'More for {{name}}', { name })} />
                }
              />
            )}
          </li>
        ))}
      </ol>
      {!isReadOnly && (
        <div className="px-2 pt-3">
          <Button size="sm" icon={Plus} onClick={add}>
            {t('pages.add', 'Add page')}
          </Button>
        </div>
      )}
    </div>
  )
}
