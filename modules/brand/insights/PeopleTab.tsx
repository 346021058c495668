import { comma } from '~/packages/core/languages/comma'
import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { PersonDialog } from '~/shared/people/PersonDialog'
import type { TableColumn } from '~/shared/ui/DataTable'
import { RowButton } from '~/shared/ui/RowButton'
import { belongingOf, type PersonUse } from './insights'
import { peopleUseQuery } from './insightsData'
import type { useInsightsAddress } from './useInsightsAddress'
import { UseTable } from './UseTable'

type Row = PersonUse & { id: string }

const withId = (rows: PersonUse[]): Row[] => rows.map((row) => ({ ...row, id: row.user_id }))

/** Who uses templates and the brand, with their departments and groups. */
export function PeopleTab({ address }: { address: ReturnType<typeof useInsightsAddress> }) {
  const { t, i18n } = useTranslation('insights')
  const [opened, setOpened] = useState<{ id: string; name: string }>()
  const query = useQuery({
    ...peopleUseQuery(useWorkspaceId(), address.days, address.wish),
    select: withId,
    placeholderData: keepPreviousData,
  })
  const somebody = t('somebody', 'Somebody who left')
  const nameOf = ({ display_name }: Row) => display_name ?? somebody
  const open = (row: Row) => row.display_name && setOpened({ id: row.id, name: row.display_name })
  const count = (id: 'templates_used' | 'projects_created' | 'total_actions', label: string): TableColumn<Row> => ({
    id,
    label,
    width: 120,
    isSortable: true,
    isEnd: true,
    cell: (row) => <span className="tnum">{row[id].toLocaleString(i18n.language)}</span>,
  })
  return (
    <>
      <UseTable
        query={query}
        address={address}
        usual="total_actions"
        label={t('people', 'People')}
        searchLabel={t('searchPeople', 'Search people')}
        emptyText={t('noPeopleText', 'People appear here once they use a template or a brand file')}
        nameOf={nameOf}
        columns={[
          {
            id: 'display_name',
            label: t('person', 'Person'),
            width: 200,
            grow: 2,
            cell: (row) => (
              <RowButton onClick={() => open(row)}>
                <Person id={row.id} size={24} formerName={somebody} />
              </RowButton>
            ),
          },
          {
            id: 'department',
            label: t('department', 'Department'),
            width: 140,
            grow: 1,
            cell: ({ department }) => department,
          },
          {
            id: 'groups',
            label: t('groups', 'Groups'),
            width: 140,
            grow: 1,
            cell: ({ groups }) => <span className="truncate">{groups?.join(comma())}</span>,
          },
          count('templates_used', t('templatesUsed', 'Templates used')),
          count('projects_created', t('projectsBegun', 'Projects begun')),
          count('total_actions', t('reports.csvColumnTotal', 'Total')),
        ]}
        listRow={(row) => ({
          mark: <Person id={row.id} size={36} isFaceOnly formerName={somebody} />,
          title: nameOf(row),
          end: row.total_actions.toLocaleString(i18n.language),
          detail: belongingOf(row),
          onOpen: () => open(row),
        })}
      />
      {opened && <PersonDialog person={opened} onClose={() => setOpened(undefined)} />}
    </>
  )
}
