import { useQuery } from '@tanstack/react-query'
import { TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { IncidentDialog } from '~/modules/people/safety/dialogs/IncidentDialog'
import { IncidentSheet } from '~/modules/people/safety/dialogs/IncidentSheet'
import { severities, severityTones } from '~/modules/people/safety/safety'
import { incidentsQuery } from '~/modules/people/safety/safetyData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Day } from '~/shared/ui/Day'
import { Tag } from '~/shared/ui/Tag'
import { IncidentStatus } from '~/modules/people/safety/IncidentStatus'
import { RowText, SafetyList } from './SafetyList'

/** What has happened, the latest first. */
export function Incidents() {
  const { t } = useTranslation('safety')
  const query = useQuery(incidentsQuery(useWorkspaceId()))
  const [opened, setOpened] = useState<string>()
  const incident = query.data?.find(({ id }) => id === opened)
  const close = () => setOpened(undefined)
  return (
    <>
      <SafetyList
        label={t('incidents', 'Incidents')}
        query={query}
        add={{ label: t('incident.report', 'Report an incident'), onClick: () => setOpened('new') }}
        empty={{
          icon: TriangleAlert,
          title: t('incident.empty', 'Nothing has happened'),
          text: t('incident.use', 'Everybody reports accidents and dangers in My HR, with a photo'),
        }}
      >
        {({ id, title, incident_number, site, severity, reported_at, status }) => {
          const known = severities[severity]
          return (
            <>
              <RowText
                title={title}
                text={[incident_number, site?.name].filter(Boolean).join(' · ')}
                onOpen={() => setOpened(id)}
              />
              {known && (
                <Tag color={severityTones[severity as keyof typeof severityTones]}>{t(known.key, known.english)}</Tag>
              )}
              <span className="text-muted-foreground max-sm:hidden">
                <Day value={reported_at} />
              </span>
              <IncidentStatus status={status} />
            </>
          )
        }}
      </SafetyList>
      {opened === 'new' && <IncidentDialog onClose={close} />}
      {incident && <IncidentSheet incident={incident} onClose={close} />}
    </>
  )
}
