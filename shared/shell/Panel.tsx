import { PanelLeftClose } from 'lucide-react'
import { Suspense, useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { usePainted } from '~/packages/core/boot/usePainted'
import { SectionErrorBoundary } from '~/shared/errors/SectionErrorBoundary'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import type { OfferedEntry } from '~/shared/nav/featureContext'
import { unusedEntries, usedGroups } from '~/shared/nav/arrangedSections'
import type { EntrySection } from '~/shared/nav/navSections'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Skeleton } from '~/shared/ui/Skeleton'
import { MoreEntries } from './MoreEntries'
import { PanelEntry } from './PanelEntry'
import { UserMenu } from './UserMenu'

const SettingsSearch = lazyPart(() => import('./SettingsSearch').then((file) => file.SettingsSearch))

type Props = {
  section: EntrySection
  current?: OfferedEntry
  /** Over the page where there is no room beside it. */
  isFloating: boolean
  onHide: () => void
}

/** The places of one section. */
export function Panel({ section, current, isFloating, onHide }: Props) {
  const { t } = useTranslation()
  const isPainted = usePainted()
  /** Forgotten with the page on which it was typed. */
  const [search, setSearch] = useState({ query: '', page: current })
  const query = search.page === current ? search.query : ''
  const list = useRef<HTMLElement>(null)
  useEffect(() => {
    const nav = list.current
    if (!nav) return
    // Also once what stands below the list has come and left it less room.
    const observer = new ResizeObserver(() =>
      nav.querySelector('[aria-current="page"]')?.scrollIntoView({ block: 'nearest' }),
    )
    observer.observe(nav)
    return () => observer.disconnect()
  }, [current])
  const Own = current?.Panel
  const title = Own ? current.label : section.label
  const groups = usedGroups(section)
    .map((group) => ({ ...group, items: group.items.filter((entry) => !Own || entry !== current) }))
    .filter(({ items }) => items.length > 0)
  const unused = unusedEntries(section).filter((entry) => !Own || entry !== current)
  return (
    <aside
      className={classes(
        'flex w-nav shrink-0 flex-col border-e bg-sidebar',
        isFloating && 'absolute inset-y-0 start-0 z-shell animate-fade shadow-md',
      )}
    >
      <div className="flex h-14 shrink-0 items-center justify-between ps-4 pe-2">
        <h2 className="heading line-clamp-2 min-w-0 break-words text-lg leading-5 hyphens-auto">
          {t(title.key, title.english)}
        </h2>
        <IconButton
          icon={PanelLeftClose}
          size="sm"
          label={t('nav:hidePanel', 'Hide panel')}
          shortcut="["
          onClick={onHide}
        />
      </div>
      {Own && (
        <SectionErrorBoundary>
          <Suspense fallback={<Skeleton size="panel" rows={8} />}>
            <Own />
          </Suspense>
        </SectionErrorBoundary>
      )}
      {groups.length + unused.length > 0 && (
        <nav
          ref={list}
          aria-label={t(section.label.key, section.label.english)}
          className={Own ? 'mt-auto shrink-0 border-t p-2' : 'min-h-0 flex-1 overflow-y-auto px-2 pb-2'}
        >
          {section.id === 'settings' && (
            <Suspense fallback={<div className="h-9" />}>
              <SettingsSearch
                current={current}
                query={query}
                onChange={(text) => setSearch({ query: text, page: current })}
              />
            </Suspense>
          )}
          {groups.map((group) => (
            <div key={group.id} hidden={query.trim() !== ''}>
              {group.title && (
                <h3 className="px-2 pt-4 pb-1 text-xs font-medium text-subtle-foreground">
                  {t(group.title.key, group.title.english)}
                </h3>
              )}
              {group.items.map((entry) => (
                <PanelEntry key={entry.href} entry={entry} isCurrent={entry === current} />
              ))}
            </div>
          ))}
          <MoreEntries entries={unused} current={current} isAlone={usedGroups(section).length === 0} />
        </nav>
      )}
      {!isFloating && isPainted && <FeatureParts place="panel end" recordId={section.id} isQuiet />}
      {!isFloating && (
        <div className="p-2">
          <UserMenu />
        </div>
      )}
    </aside>
  )
}
