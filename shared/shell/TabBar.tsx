/*
 * Draws the bottom bar with one item for each chosen section, or for a few operator pages when
 * none of those sections is present, and a last item that opens a sheet with the rest. TabBar
 * works out the items and which one is current from its props, and BarItem draws each as a link or
 * a button. The only state of its own is whether the sheet is open.
 */
import { Menu, type LucideIcon } from 'lucide-react'
import { Suspense, useState, type ComponentType } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import type { OfferedEntry } from '~/shared/nav/featureContext'
import { QuietPart } from '~/shared/nav/FeatureParts'
import type { EntrySection } from '~/shared/nav/navSections'
import type { SectionId } from '~/shared/nav/places'
import { tabBarSections } from '~/shared/nav/sections'
import { Afterwards } from '~/shared/ui/Afterwards'
import { classes } from '~/shared/ui/classes'
import { useKept } from '~/shared/ui/useKept'

/**
 * The dynamic import leaves the sheet's code out until it is needed; the Suspense in TabBar covers
 * the wait, so the bar itself stays in view.
 */
const MoreSheet = lazyPart(() => import('./MoreSheet').then((file) => file.MoreSheet))

const operatorPages = ['/super-admin/health', '/super-admin', '/super-admin/users', '/super-admin/mail-queue']

type Props = { sections: EntrySection[]; current?: OfferedEntry; currentSection?: SectionId }

/** The way around on phones. */
export function TabBar({ sections, current, currentSection }: Props) {
  const { t } = useTranslation()
  const [isMoreOpen, setMoreOpen] = useState(false)
  // The kept value decides whether the sheet is mounted, while the live one is handed to it as
  // isOpen, so mounting and being open can change at different moments.
  const isMoreKept = useKept(isMoreOpen)
  // The order comes from tabBarSections, not from the props: with ids a, b, c there and sections
  // c, a given, the tabs are a, c.
  const tabs = tabBarSections.flatMap((id) => sections.filter((section) => section.id === id))
  // Who runs the platform, and belongs to no company, finds its pages of every day.
  const entries = sections.flatMap(({ groups }) => groups.flatMap(({ items }) => items))
  // Pages that the person's navigation lacks turn into an empty array, which flatMap drops, so no
  // dead tab appears.
  const operatorTabs =
    tabs.length > 0 ? [] : operatorPages.flatMap((href) => entries.find((one) => one.href === href) ?? [])
  // Sections are compared by id but operator entries by identity, so current must be the very
  // object found in sections. With no current section and no matching operator entry, More is the
  // item marked.
  const isElsewhere =
    !tabs.some((section) => section.id === currentSection) && !operatorTabs.some((one) => one === current)
  return (
    <nav data-tab-bar aria-label={t('nav:areas', 'Areas')} className="on-ink flex h-tabbar shrink-0 items-stretch">
      <Afterwards>
        {tabs.map(({ id, icon, label, groups }) => {
          // A tab opens the first entry of its section's first group, and shows a count only if
          // that entry opens the catch-up or counts news.
          const entry = groups[0]?.items[0]
          return (
            <BarItem
              key={id}
              icon={icon}
              label={t(label.key, label.english)}
              isCurrent={id === currentSection}
              href={entry?.href}
              Count={entry?.opensCatchUp || entry?.countsNews ? entry.Count : undefined}
            />
          )
        })}
        {operatorTabs.map((entry) => (
          <BarItem
            key={entry.href}
            icon={entry.icon}
            label={t(entry.label.key, entry.label.english)}
            isCurrent={entry === current}
            href={entry.href}
            Count={entry.Count}
          />
        ))}
        <BarItem icon={Menu} label={t('nav:more', 'More')} isCurrent={isElsewhere} onClick={() => setMoreOpen(true)} />
        <Suspense>
          {isMoreKept && (
            <MoreSheet isOpen={isMoreOpen} sections={sections} current={current} onClose={() => setMoreOpen(false)} />
          )}
        </Suspense>
      </Afterwards>
    </nav>
  )
}

type BarItemProps = {
  icon?: LucideIcon
  label: string
  isCurrent: boolean
  href?: string
  onClick?: () => void
  /** What is new there. */
  Count?: ComponentType
}

function BarItem({ icon: Icon, label, isCurrent, href, onClick, Count }: BarItemProps) {
  const look = classes(
    'ring-inset-focus flex min-w-0 flex-1 flex-col items-center justify-center gap-1 text-2xs',
    isCurrent ? 'font-medium text-primary-text' : 'text-muted-foreground',
  )
  const content = (
    <>
      <span className="relative">
        {Icon ? <Icon size={20} aria-hidden /> : <span className="block size-5" />}
        {Count && (
          <span className="absolute start-3 -top-1.5">
            <QuietPart>
              <Count />
            </QuietPart>
          </span>
        )}
      </span>
      <span className="line-clamp-2 max-w-full px-0.5 leading-3.5 hyphens-auto">{label}</span>
    </>
  )
  // An href wins over onClick, which is then not used. Undefined leaves aria-current out
  // altogether.
  return href ? (
    <Link to={href} aria-current={isCurrent ? 'true' : undefined} className={look}>
      {content}
    </Link>
  ) : (
    <button type="button" onClick={onClick} className={look}>
      {content}
    </button>
  )
}
