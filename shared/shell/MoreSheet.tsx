import { ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { type OfferedEntry, useAllFeatures } from '~/shared/nav/featureContext'
import { unusedEntries, usedGroups } from '~/shared/nav/arrangedSections'
import type { EntrySection } from '~/shared/nav/navSections'
import { Sheet } from '~/shared/ui/Sheet'
import { MoreEntries } from './MoreEntries'
import { PanelEntry } from './PanelEntry'
import { UserMenu } from './UserMenu'

type Props = { isOpen: boolean; sections: EntrySection[]; current?: OfferedEntry; onClose: () => void }

/** Every place of the product on a phone: the sections unfold, and the one in view is open. */
export function MoreSheet({ isOpen, sections, current, onClose }: Props) {
  const { t } = useTranslation()
  useAllFeatures()
  const isUnused = (section: EntrySection) => usedGroups(section).length === 0
  return (
    <Sheet side="bottom" title={t('nav:more', 'More')} isOpen={isOpen} onClose={onClose}>
      {/* Whichever link is followed, the sheet has done its work. */}
      {/* oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions */}
      <div
        className="px-2 py-2"
        onClick={(event) => event.target instanceof Element && event.target.closest('a') && onClose()}
      >
        {[...sections.filter((section) => !isUnused(section)), ...sections.filter(isUnused)].map((section) => {
          const { id, icon: Icon, label, groups, phoneList } = section
          const entries = groups.flatMap((group) => group.items).filter((entry) => !entry.opensCatchUp)
          if (entries.length === 0) return null
          if (phoneList) {
            return (
              <Link
                key={id}
                to={phoneList}
                className="ring-inset-focus flex h-12 items-center gap-3 rounded-md px-2 text-base font-medium"
              >
                <Icon size={20} className="text-muted-foreground" aria-hidden />
                <span className="flex-1">{t(label.key, label.english)}</span>
                <ChevronRight size={16} className="text-subtle-foreground rtl:-scale-x-100" aria-hidden />
              </Link>
            )
          }
          return (
            <details key={id} name="sections" open={id === current?.section} className="group/section">
              <summary className="ring-inset-focus flex h-12 list-none items-center gap-3 rounded-md px-2 text-base font-medium [&::-webkit-details-marker]:hidden">
                <Icon size={20} className="text-muted-foreground" aria-hidden />
                <span className="flex-1">{t(label.key, label.english)}</span>
                <span className="text-subtle-foreground transition-transform duration-base group-open/section:fold-open">
                  <ChevronRight size={16} aria-hidden />
                </span>
              </summary>
              <div className="ps-8 pb-2">
                {usedGroups(section).map((group) => (
                  <div key={group.id}>
                    {group.title && (
                      <h3 className="px-2 pt-3 pb-1 text-xs font-medium text-subtle-foreground">
                        {t(group.title.key, group.title.english)}
                      </h3>
                    )}
                    {group.items.map((entry) => (
                      <PanelEntry key={entry.href} entry={entry} isCurrent={entry === current} />
                    ))}
                  </div>
                ))}
                <MoreEntries entries={unusedEntries(section)} current={current} isAlone={isUnused(section)} />
              </div>
            </details>
          )
        })}
        <div className="mt-2 border-t pt-2">
          <UserMenu onNavigate={onClose} />
        </div>
      </div>
    </Sheet>
  )
}
