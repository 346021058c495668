import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { setCatchUpOpen, useCatchUpOpen } from '~/shared/nav/catchUpSheet'
import { usedGroups } from '~/shared/nav/arrangedSections'
import { QuietPart } from '~/shared/nav/FeatureParts'
import type { EntrySection } from '~/shared/nav/navSections'
import type { SectionId } from '~/shared/nav/places'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'
import { UserMenu } from './UserMenu'

type Props = {
  sections: EntrySection[]
  current?: SectionId
  /** The face stands here when no panel has room for it. */
  hasAccount: boolean
}

/** The areas of the product, at the window's edge. */
export function Rail({ sections, current, hasAccount }: Props) {
  const { t } = useTranslation()
  const items = (place: EntrySection['place']) =>
    sections
      .filter((section) => section.place === place && usedGroups(section).length > 0)
      .map((section) => <SidebarRailItem key={section.id} section={section} isCurrent={section.id === current} />)
  const work = items('work')
  return (
    <nav
      aria-label={t('nav:areas', 'Areas')}
      className="on-ink flex w-rail shrink-0 flex-col items-center gap-1 overflow-y-auto pt-1 pb-3 [scrollbar-width:none]"
    >
      {items('day')}
      {work.length > 0 && <span className="my-1.5 h-px w-6 shrink-0 bg-border" />}
      {work}
      <span className="flex-1" />
      {items('foot')}
      {hasAccount && <UserMenu isCompact />}
    </nav>
  )
}

function SidebarRailItem({ section, isCurrent }: { section: EntrySection; isCurrent: boolean }) {
  const { t } = useTranslation()
  const { icon: Icon, label } = section
  const [entry] = usedGroups(section).flatMap((group) => group.items)
  if (!entry) return null
  const name = t(label.key, label.english)
  const look = classes(
    'relative flex size-9 shrink-0 items-center justify-center rounded-md transition-colors duration-fast',
    isCurrent ? 'bg-primary-soft text-primary-text' : 'text-muted-foreground hover:bg-hover hover:text-foreground',
  )
  const content = (
    <>
      <Icon size={18} aria-hidden />
      {(entry.opensCatchUp || entry.countsNews) && entry.Count && (
        <span className="absolute start-4.5 top-0.5">
          <QuietPart>
            <entry.Count />
          </QuietPart>
        </span>
      )}
    </>
  )
  return (
    <Tooltip text={name} side="end">
      {entry.opensCatchUp ? (
        <CatchUpButton name={name} look={look}>
          {content}
        </CatchUpButton>
      ) : (
        <Link
          to={entry.href}
          {...(entry.newTab ? { target: '_blank', rel: 'noopener noreferrer' } : {})}
          aria-current={isCurrent ? 'true' : undefined}
          className={look}
        >
          <span className="sr-only">{name}</span>
          {content}
        </Link>
      )}
    </Tooltip>
  )
}

function CatchUpButton({ name, look, children }: { name: string; look: string; children: ReactNode }) {
  const isOpen = useCatchUpOpen()
  return (
    <button type="button" aria-expanded={isOpen} onClick={() => setCatchUpOpen(!isOpen)} className={look}>
      <span className="sr-only">{name}</span>
      {children}
    </button>
  )
}
