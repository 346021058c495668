import { Globe } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { EventFormValues } from '~/modules/calendar/services/form/eventForm'
import { Button } from '~/shared/ui/Button'
import { Popover } from '~/shared/ui/Popover'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import type { AddedCity } from './useZonePlaces'

const ZoneTable = lazy(async () => ({ default: (await import('./ZoneTable')).ZoneTable }))
const ZoneSheet = lazy(async () => ({ default: (await import('./ZoneSheet')).ZoneSheet }))

type Props = { values: EventFormValues; onChange: (changes: Partial<EventFormValues>) => void }

/** The clocks of all who are asked, beside each other. */
export function FindTime({ values, onChange }: Props) {
  const { t } = useTranslation('comms')
  const isMobile = useIsMobile()
  const [isOpen, setOpen] = useState(false)
  /** They stay while the form is open. */
  const [added, setAdded] = useState<AddedCity[]>([])
  const label = t('calendar.zones.find', 'Find a time')
  const planner = { values, onChange, added, setAdded }
  if (isMobile) {
    return (
      <>
        <Button variant="soft" icon={Globe} onClick={() => setOpen(true)}>
          {label}
        </Button>
        <Suspense>{isOpen && <ZoneSheet {...planner} onClose={() => setOpen(false)} />}</Suspense>
      </>
    )
  }
  return (
    <Popover
      isWide
      side="start"
      label={t('calendar.zones.title', 'Find a time across timezones')}
      trigger={
        <Button variant="soft" icon={Globe}>
          {label}
        </Button>
      }
    >
      <Suspense fallback={<div className="h-60 w-177" />}>
        <ZoneTable {...planner} />
      </Suspense>
    </Popover>
  )
}
