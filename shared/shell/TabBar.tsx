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

const MoreSheet = lazyPart(() => import('./MoreSheet').then((file) => file.MoreSheet))

type Props = { sections: EntrySection[]; current?: OfferedEntry; currentSection?: SectionId }

/** The way around on phones. */
export function TabBar({ sections, current, currentSection }: Props) {
  const { t } = useTranslation()
  const [isMoreOpen, setMoreOpen] = useState(false)
  const isMoreKept = useKept(isMoreOpen)
  const tabs = tabBarSections.flatMap((id) => sections.filter((section) => section.id === id))
  const isElsewhere = !tabs.some((section) => section.id === currentSection)
  return (
    <nav data-tab-bar aria-label={t('nav:areas', 'Areas')} className="on-ink flex h-tabbar shrink-0 items-stretch">
      <Afterwards>
        {tabs.map(({ id, icon, label, groups }) => {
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
  icon: LucideIcon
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
        <Icon size={20} aria-hidden />
        {Count && (
          <span className="absolute start-3 -top-1.5">
            <QuietPart>
              <Count />
            </QuietPart>
          </span>
        )}
      </span>
      <span className="max-w-full truncate px-1">{label}</span>
    </>
  )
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
