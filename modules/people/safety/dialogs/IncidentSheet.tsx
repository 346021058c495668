import { Pencil, Plus } from 'lucide-react'
import { useState } from 'react'
import { incidentTypes, readPhotos, severities } from '~/modules/people/safety/safety'
import type { Incident } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { writeDay } from '~/shared/ui/days'
import { IconButton } from '~/shared/ui/IconButton'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { Select } from '~/shared/ui/Select'
import { Sheet } from '~/shared/ui/Sheet'
import { SafetyPhoto } from '~/modules/people/safety/SafetyPhoto'
import { ActionDialog } from './ActionDialog'
import { CorrectIncident } from './CorrectIncident'
import { FollowingActions } from './FollowingActions'

/** What was reported, and how far it is. */
export function IncidentSheet({ incident, onClose }: { incident: Incident; onClose: () => void }) {
  const { t, i18n } = useTranslation('safety')
  const { change } = useRows('plotvex_incidents')
  const [opened, setOpened] = useState<'action' | 'correction'>()
  const word = (texts: typeof severities, name: string) => {
    const known = texts[name]
    return known ? t(known.key, known.english) : name
  }
  const close = () => setOpened(undefined)
  if (opened === 'correction') return <CorrectIncident incident={incident} onClose={close} />
  if (opened === 'action') {
    return <ActionDialog about={{ incident_id: incident.id, site_id: incident.site_id }} onClose={close} />
  }
  const lines: [string, string | null | undefined][] = [
    [t('incident.numberLabel', 'Number'), incident.incident_number],
    [t('incident.day', 'On which day?'), incident.occurred_on && writeDay(incident.occurred_on, i18n.language)],
    [t('site.kind', 'Kind'), word(incidentTypes, incident.incident_type)],
    [t('incident.severity', 'How bad is it?'), word(severities, incident.severity)],
    [t('site.one', 'Site'), [incident.site?.name, incident.location_description].filter(Boolean).join(', ')],
    [t('incident.injured', 'People hurt'), incident.injuries_count.toLocaleString(i18n.language)],
    [t('incident.done', 'What was done right away?'), incident.immediate_action],
  ]
  return (
    <Sheet
      title={incident.title}
      onClose={onClose}
      actions={<IconButton icon={Pencil} label={t('incident.edit', 'Edit')} onClick={() => setOpened('correction')} />}
    >
      <div className="grid gap-4 px-5 py-4 text-sm">
        <div className="flex items-end gap-3">
          <div className="min-w-0 flex-1">
            <Select
              label={t('incident.status', 'Status')}
              value={incident.status}
              onChange={(status) => change.mutate({ id: incident.id, changes: { status } })}
              options={[
                { value: 'reported', label: t('incident.reported', 'Reported') },
                { value: 'investigating', label: t('incident.investigating', 'Being looked into') },
                { value: 'closed', label: t('incident.closed', 'Closed') },
              ]}
            />
          </div>
          <Button icon={Plus} onClick={() => setOpened('action')}>
            {t('action.add', 'Add action')}
          </Button>
        </div>
        <Person id={incident.reported_by} />
        {incident.description && <p className="whitespace-pre-line">{incident.description}</p>}
        <PropertyList>
          {lines.map(([label, value]) => (
            <Property key={label} label={label} value={value} show={(words) => words} />
          ))}
        </PropertyList>
        <FollowingActions isOfThis={({ incident_id }) => incident_id === incident.id} />
        {readPhotos(incident.photos).map((photo) => (
          <SafetyPhoto key={photo} path={photo} className="w-full" />
        ))}
      </div>
    </Sheet>
  )
}
