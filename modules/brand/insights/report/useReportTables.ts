import { useQueryClient } from '@tanstack/react-query'
import { fileKind } from '~/modules/brand/insights/fileKind'
import { belongingOf } from '~/modules/brand/insights/insights'
import { fileUseQuery, peopleUseQuery, templateUseQuery, type TableWish } from '~/modules/brand/insights/insightsData'
import { useUseLinks } from '~/modules/brand/insights/useUseLinks'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

const whole: TableWish = { sortBy: '', sortDir: 'desc', page: 0, pageSize: 200, search: '' }

/** Reads the tables of templates, people and files, in the words in which a report shows them. */
export function useReportTables(days: number) {
  const { t, i18n } = useTranslation('insights')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const links = useUseLinks()
  const number = (value: number) => value.toLocaleString(i18n.language)
  const used = t('templateDetail.actions.used', 'Used')
  const total = t('reports.csvColumnTotal', 'Total')
  const somebody = t('somebody', 'Somebody who left')

  return async function readTables() {
    const [templates, people, files] = await Promise.all([
      queryClient.fetchQuery(templateUseQuery(workspaceId, days, whole)),
      queryClient.fetchQuery(peopleUseQuery(workspaceId, days, whole)),
      queryClient.fetchQuery(fileUseQuery(workspaceId, days, whole)),
    ])
    const empty = t('noneInTime', 'None in this period')
    const named = (title: string) => ({ title, share: 3 })
    const counted = (title: string) => ({ title, share: 1.3, align: 'end' }) as const
    return [
      {
        title: t('templates', 'Templates'),
        empty,
        columns: [
          named(t('reports.csvColumnTemplate', 'Template')),
          counted(used),
          counted(t('templateDetail.actions.edited', 'Edited')),
          counted(t('templateDetail.actions.downloaded', 'Downloaded')),
          counted(t('templateDetail.actions.shared', 'Shared')),
          counted(total),
        ],
        rows: templates.map((row) => [
          links.nameOfTemplate(row),
          ...[row.used_count, row.edited_count, row.downloaded_count, row.shared_count, row.total_actions].map(number),
        ]),
      },
      {
        title: t('people', 'People'),
        empty,
        columns: [
          named(t('person', 'Person')),
          { title: t('department', 'Department'), share: 2 },
          counted(t('templatesUsed', 'Templates used')),
          counted(t('projectsBegun', 'Projects begun')),
          counted(total),
        ],
        rows: people.map((row) => [
          row.display_name || somebody,
          belongingOf(row),
          ...[row.templates_used, row.projects_created, row.total_actions].map(number),
        ]),
      },
      {
        title: t('files', 'Brand files'),
        empty,
        columns: [named(t('file', 'File')), { title: t('common:column.kind', 'Kind'), share: 2 }, counted(used)],
        rows: files.map((row) => [links.nameOfFile(row), fileKind(row.asset_class, t), number(row.usage_count)]),
      },
    ]
  }
}
