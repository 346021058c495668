import type { ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AvailabilityList } from './AvailabilityList'

type Props = ComponentProps<typeof AvailabilityList> & { title?: string; description?: string }

/** Who has the workspace open now, and then who was here last. */
export function LiveAvailabilityCard({ title, description, ...people }: Props) {
  const { t } = useTranslation('ui-settings')
  const name = title ?? t('team.liveAvailability', 'Live team availability')
  return (
    <section aria-label={name} className="shrink-0 border-b px-4 py-3 md:px-6">
      <div className="flex flex-wrap items-baseline gap-x-3 text-sm">
        <h2 className="font-semibold">{name}</h2>
        <p className="text-xs text-muted-foreground max-sm:hidden">
          {description ?? t('team.liveAvailabilityDesc', 'See who is active right now across the workspace.')}
        </p>
      </div>
      <AvailabilityList {...people} />
    </section>
  )
}
