import { LocateFixed } from 'lucide-react'
import { useRef, useState, type PointerEvent } from 'react'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Slider } from '~/shared/ui/Slider'
import type { RosterSite } from '~/modules/people/roster/rosterData'
import { readCoordinates } from '~/modules/people/services/coordinates'

const [least, most] = [25, 1000]

/** Where a site is, and the circle around it within which somebody is there. */
export function AreaDialog({ site, onClose }: { site: RosterSite; onClose: () => void }) {
  const { t } = useTranslation('roster')
  const { change } = useRows('plotvex_sites')
  const stored = readCoordinates(site.coordinates)
  const [isLost, setLost] = useState(false)
  const form = useForm({
    lat: (stored?.lat ?? null) as number | null,
    lng: (stored?.lng ?? null) as number | null,
    radius: site.geofence_radius_meters ?? 150,
  })
  const { lat, lng, radius } = form.values
  const locate = () =>
    new Promise<void>((resolve) => {
      navigator.geolocation.getCurrentPosition(
        ({ coords }) => {
          const round = (degrees: number) => Math.round(degrees * 1e5) / 1e5
          form.change({ lat: round(coords.latitude), lng: round(coords.longitude) })
          setLost(false)
          resolve()
        },
        () => {
          setLost(true)
          resolve()
        },
      )
    })
  const store = () => {
    const coordinates = lat !== null && lng !== null ? { lat, lng } : null
    change.mutate({ id: site.id, changes: { coordinates, geofence_radius_meters: radius } }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={t('areaOf', 'Area of {{site}}', { site: site.name })}
      onClose={onClose}
      action={{ label: t('common:saveChanges', 'Save changes'), loading: change.isPending, onClick: store }}
    >
      <div className="grid gap-4">
        <div className="grid grid-cols-2 gap-4">
          <NumberField {...form.field('lat')} min={-90} max={90} decimals={5} label={t('lat', 'Latitude')} />
          <NumberField {...form.field('lng')} min={-180} max={180} decimals={5} label={t('lng', 'Longitude')} />
        </div>
        <div className="flex flex-wrap items-center gap-3">
          <Button size="sm" icon={LocateFixed} loading={false} onClick={locate}>
            {t('here', 'Use where I am')}
          </Button>
          {isLost && (
            <span role="alert" className="text-xs text-red-text">
              {t('notLocated', 'Your browser does not say where you are')}
            </span>
          )}
        </div>
        <Circle radius={radius} onChange={(next) => form.change({ radius: next })} />
        <Slider
          label={t('radiusLabel', 'Radius')}
          unit="m"
          min={least}
          max={most}
          step={25}
          value={radius}
          onChange={(next) => form.change({ radius: next })}
        />
      </div>
    </Dialog>
  )
}

/** The area to scale; its edge is drawn with the pointer. The lines stand 100 m apart. */
function Circle({ radius, onChange }: { radius: number; onChange: (radius: number) => void }) {
  const { t } = useTranslation('roster')
  const box = useRef<SVGSVGElement>(null)
  const draw = (event: PointerEvent) => {
    if (event.buttons !== 1 || !box.current) return
    const { left, top, width, height } = box.current.getBoundingClientRect()
    const distance = Math.hypot(event.clientX - left - width / 2, event.clientY - top - height / 2)
    const meters = Math.round(((distance / height) * 2 * (most + 50)) / 25) * 25
    onChange(Math.min(most, Math.max(least, meters)))
  }
  const lines = Array.from({ length: 41 }, (_, index) => (index - 20) * 100)
  return (
    <svg
      ref={box}
      role="img"
      aria-label={t('areaDrawn', 'A circle of {{meters}} m around the site', { meters: radius })}
      viewBox="-2000 -1050 4000 2100"
      className="h-60 w-full cursor-crosshair touch-none rounded-md border bg-muted/40"
      onPointerDown={draw}
      onPointerMove={draw}
    >
      {lines.map((at) => (
        <path key={at} d={`M${at} -1050V1050M-2000 ${at}H2000`} className="stroke-border" strokeWidth={4} fill="none" />
      ))}
      <circle r={radius} className="fill-primary/15 stroke-primary" strokeWidth={10} />
      <circle r={18} className="fill-primary" />
    </svg>
  )
}
