import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { Users } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { TableColumn } from '~/shared/ui/DataTable'
import type { TemplateUse } from './insights'
import { newTemplatesQuery, templateUseQuery } from './insightsData'
import { topFive } from './TopLists'
import { TemplateMark } from './UseMarks'
import type { useInsightsAddress } from './useInsightsAddress'
import { UseTable } from './UseTable'
import { useUseLinks } from './useUseLinks'

const TemplateUsers = nextPart(() => import('./TemplateUsers').then((file) => file.TemplateUsers))

type Row = TemplateUse & { id: string }
type Props = { address: ReturnType<typeof useInsightsAddress>; firstDay: string }

const withId = (rows: TemplateUse[]): Row[] => rows.map((row) => ({ ...row, id: row.template_id }))

/** What became of each template, and who uses it. */
export function TemplatesTab({ address, firstDay }: Props) {
  const { t, i18n } = useTranslation('insights')
  const { days, wish } = address
  const links = useUseLinks()
  const [opened, setOpened] = useState<Row>()
  const query = useQuery({
    ...templateUseQuery(useWorkspaceId(), days, wish),
    select: withId,
    placeholderData: keepPreviousData,
  })
  const count = (id: keyof TemplateUse & `${string}_${'count' | 'actions'}`, label: string): TableColumn<Row> => ({
    id,
    label,
    width: 96,
    isSortable: true,
    isEnd: true,
    cell: (row) => <span className="tnum">{row[id].toLocaleString(i18n.language)}</span>,
  })
  return (
    <>
      <Leading days={days} />
      <UseTable
        query={query}
        address={address}
        usual="total_actions"
        label={t('templates', 'Templates')}
        searchLabel={t('searchTemplates', 'Search templates')}
        emptyText={t('noTemplatesText', 'Templates appear here once somebody uses or changes one')}
        nameOf={links.nameOfTemplate}
        menuOf={(row) => [{ label: t('whoUses', 'Who uses it'), icon: Users, onSelect: () => setOpened(row) }]}
        columns={[
          {
            id: 'template_name',
            label: t('reports.csvColumnTemplate', 'Template'),
            width: 220,
            grow: 2,
            cell: (row) => <TemplateName row={row} />,
          },
          count('used_count', t('templateDetail.actions.used', 'Used')),
          {
            id: 'people',
            label: t('usedByColumn', 'Used by'),
            width: 110,
            cell: (row) =>
              row.people > 0 && (
                <button
                  type="button"
                  onClick={() => setOpened(row)}
                  className="touch-target relative text-primary-text hover:underline"
                >
                  {t('peopleCount', {
                    defaultValue_one: '{{count}} person',
                    defaultValue_other: '{{count}} people',
                    count: row.people,
                  })}
                </button>
              ),
          },
          count('edited_count', t('templateDetail.actions.edited', 'Edited')),
          count('downloaded_count', t('templateDetail.actions.downloaded', 'Downloaded')),
          count('shared_count', t('templateDetail.actions.shared', 'Shared')),
          count('printed_count', t('templateDetail.actions.printed', 'Printed')),
          count('total_actions', t('reports.csvColumnTotal', 'Total')),
        ]}
        listRow={(row) => ({
          mark: <TemplateMark {...row} />,
          title: links.nameOfTemplate(row),
          end: row.total_actions.toLocaleString(i18n.language),
          detail: t('usedTimes', {
            defaultValue_one: 'Used once',
            defaultValue_other: 'Used {{count}} times',
            count: row.used_count,
          }),
          onOpen: () => setOpened(row),
        })}
      />
      {opened && (
        <TemplateUsers template={opened} firstDay={firstDay} days={days} onClose={() => setOpened(undefined)} />
      )}
    </>
  )
}

function TemplateName({ row }: { row: Row }) {
  const links = useUseLinks()
  const address = links.templateAddress(row)
  return (
    <span className="flex min-w-0 items-center gap-2.5">
      <TemplateMark {...row} />
      {address ? (
        <Link to={address} className="ring-inset-focus truncate font-medium">
          {links.nameOfTemplate(row)}
        </Link>
      ) : (
        <span className="truncate">{links.nameOfTemplate(row)}</span>
      )}
    </span>
  )
}

/** Which template leads, and which ones were made in this time. */
function Leading({ days }: { days: number }) {
  const { t, i18n } = useTranslation('insights')
  const workspaceId = useWorkspaceId()
  const { nameOfTemplate } = useUseLinks()
  const [leader] = useQuery(templateUseQuery(workspaceId, days, { ...topFive, pageSize: 1 })).data ?? []
  const made = useQuery(newTemplatesQuery(workspaceId, days)).data ?? []
  const shown = made.slice(0, 5).map(nameOfTemplate)
  const names = new Intl.ListFormat(i18n.language).format([
    ...shown,
    ...(made.length > shown.length ? [t('more', '{{count}} more', { count: made.length - shown.length })] : []),
  ])
  if (!leader && made.length === 0) return null
  return (
    <div className="px-4 pt-4 text-sm md:px-6">
      {leader && (
        <p className="font-medium">
          {t('leads', {
            defaultValue_one: '{{name}} leads with one action',
            defaultValue_other: '{{name}} leads with {{count}} actions',
            count: leader.total_actions,
            name: nameOfTemplate(leader),
          })}
        </p>
      )}
      {made.length > 0 && (
        <p className="text-muted-foreground">{t('made', 'New in this period: {{names}}', { names })}</p>
      )}
    </div>
  )
}
