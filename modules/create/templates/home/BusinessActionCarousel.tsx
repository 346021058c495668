import { ChevronRight } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { type BusinessAction, businessActions, lookOf } from './businessActions'
import { SideScroller } from './SideScroller'

function BusinessActionChip({ action: { id, label, journey } }: { action: BusinessAction }) {
  const { t } = useTranslation('studio')
  const { icon: Icon, tone } = lookOf(id)
  return (
    <Link
      to={`/create/templates/goals/${id}`}
      className="group flex h-13 items-center gap-2 rounded-full border bg-card ps-2 pe-3 text-start shadow-xs hover:border-input"
    >
      <span
        className={classes('flex size-8.5 shrink-0 items-center justify-center rounded-full', toneClasses[tone].soft)}
      >
        <Icon size={18} aria-hidden />
      </span>
      <span className="flex-1 whitespace-nowrap">
        <span className="block text-sm font-medium">{t(label.key, label.english)}</span>
        <span className="block text-xs text-subtle-foreground">
          {t('businessActions.step', '{{count}} steps', { count: journey.length })}
        </span>
      </span>
      <span className={toneClasses[tone].text}>
        <ChevronRight
          size={16}
          className="shrink-0 text-subtle-foreground group-hover:text-inherit rtl:-scale-x-100"
          aria-hidden
        />
      </span>
    </Link>
  )
}

/** Goals that lead to templates by a few questions. */
export function BusinessActionCarousel() {
  const { t } = useTranslation('studio')
  return (
    <div className="border-b pb-5">
      <SideScroller label={t('businessActions.title', 'What do you want to achieve?')} className="gap-2">
        {businessActions.map((action) => (
          <li key={action.id} className="flex-auto snap-start">
            <BusinessActionChip action={action} />
          </li>
        ))}
      </SideScroller>
    </div>
  )
}
