import { Globe } from 'lucide-react'
import { Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { EventFormValues } from '~/modules/calendar/services/form/eventForm'
import { Button } from '~/shared/ui/Button'
import { Popover } from '~/shared/ui/Popover'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import type { AddedCity } from './useZonePlaces'

const ZoneTable = lazyPart(() => import('./ZoneTable').then((file) => file.ZoneTable))
const ZoneSheet = lazyPart(() => import('./ZoneSheet').then((file) => file.ZoneSheet))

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
