/*
 * Lists the reported incidents of the workspace, opens a dialog to report a new one and a sheet to
 * read an existing one. One query feeds both the table and the sheet: a click stores the id of the
 * incident, and the incident itself is looked up in the query's data on each render. Closing
 * either view clears that stored value.
 */
import { useQuery } from '@tanstack/react-query'
import { TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { IncidentDialog } from '~/modules/people/safety/dialogs/IncidentDialog'
import { IncidentSheet } from '~/modules/people/safety/dialogs/IncidentSheet'
import { severities } from '~/modules/people/safety/safety'
import { incidentsQuery } from '~/modules/people/safety/safetyData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Day } from '~/shared/ui/Day'
import { RowButton } from '~/shared/ui/RowButton'
import { IncidentStatus } from '~/modules/people/safety/IncidentStatus'
import { SafetyList } from './SafetyList'
import { SeverityTag } from './SeverityTag'

/** What has happened, the latest first. */
export function Incidents() {
  const { t } = useTranslation('safety')
  const query = useQuery(incidentsQuery(useWorkspaceId()))
  // Holds an incident's id, the word “new” for the report dialog, or undefined when nothing is
  // open.
  const [opened, setOpened] = useState<string>()
  // Looking the incident up by id, instead of keeping the clicked row, lets an open sheet follow
  // the data when the query is refreshed. If the incident is no longer in the list, the result is
  // undefined and the sheet goes away. For “new” no id matches, so the sheet and the report dialog
  // don't appear together.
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
          text: t('incident.use', 'Everybody reports accidents and hazards in My HR, with a photo'),
        }}
        nameOf={({ title }) => title}
        columns={[
          {
            id: 'name',
            label: t('incident.what', 'What happened?'),
            width: 240,
            grow: 2,
            sortBy: ({ title }) => title,
            cell: ({ id, title }) => <RowButton onClick={() => setOpened(id)}>{title}</RowButton>,
          },
          {
            id: 'severity',
            label: t('incident.severity', 'How bad is it?'),
            width: 110,
            stays: true,
            // The order is that of the keys in severities. If a severity is the third key it sorts
            // as 2, and one that isn't a key sorts as -1, ahead of the rest.
            sortBy: ({ severity }) => Object.keys(severities).indexOf(severity),
            cell: ({ severity }) => <SeverityTag severity={severity} />,
          },
          {
            id: 'status',
            label: t('common:column.status', 'Status'),
            width: 150,
            stays: true,
            // Sorts by the stored status value, not by the label that IncidentStatus shows, so the
            // order is the same in each language.
            sortBy: ({ status }) => status,
            cell: ({ status }) => <IncidentStatus status={status} />,
          },
          {
            id: 'reported',
            label: t('incident.reported', 'Reported'),
            width: 110,
            sortBy: ({ reported_at }) => reported_at,
            cell: ({ reported_at }) => <Day value={reported_at} />,
          },
          {
            id: 'site',
            label: t('site.one', 'Site'),
            width: 150,
            // An incident may have no site; the optional access then gives undefined here and an
            // empty cell below.
            sortBy: ({ site }) => site?.name,
            cell: ({ site }) => site?.name,
          },
          {
            id: 'number',
            label: t('incident.numberShort', 'Number'),
            width: 120,
            sortBy: ({ incident_number }) => incident_number,
            cell: ({ incident_number }) => incident_number,
          },
        ]}
        listRow={(one) => ({
          // Stores the id, as the title button of the table does, so both ways lead through the
          // lookup above. The detail line adds the separator together with the site's name, so an
          // incident without a site shows the day alone.
          onOpen: () => setOpened(one.id),
          title: one.title,
          end: <SeverityTag severity={one.severity} />,
          detail: (
            <>
              <Day value={one.reported_at} />
              {one.site && ` · ${one.site.name}`}
            </>
          ),
          badge: <IncidentStatus status={one.status} />,
        })}
      />
      {opened === 'new' && <IncidentDialog onClose={close} />}
      {incident && <IncidentSheet incident={incident} onClose={close} />}
    </>
  )
}
