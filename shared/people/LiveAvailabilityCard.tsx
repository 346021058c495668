import { useTranslation } from 'react-i18next'
import { usePresentPeople } from '~/packages/core/people/usePresentPeople'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { AvailabilityList } from './AvailabilityList'

type Props = {
  onSelectMember: (userId: string) => void
  title?: string
  description?: string
  /** In pixels; what takes more is scrolled. */
  maxHeight?: number
}

/** Who has the workspace open now, and then who was here last. */
export function LiveAvailabilityCard({ onSelectMember, title, description, maxHeight }: Props) {
  const { t } = useTranslation('ui-settings')
  const { members } = useWorkspaceMembers()
  const present = usePresentPeople()
  const name = title ?? t('team.liveAvailability', 'Live team availability')
  return (
    <section aria-label={name} className="shrink-0 border-b px-4 py-3 md:px-6">
      <div className="flex flex-wrap items-baseline gap-x-3 text-sm">
        <h2 className="font-semibold">{name}</h2>
        <p className="text-xs text-muted-foreground max-sm:hidden">
          {description ?? t('team.liveAvailabilityDesc', 'See who is active right now across the workspace.')}
        </p>
      </div>
      <AvailabilityList {...{ members, present, onSelectMember, maxHeight }} />
    </section>
  )
}
