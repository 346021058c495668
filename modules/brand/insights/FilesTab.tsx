import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { fileKind } from './fileKind'
import type { FileUse } from './insights'
import { fileUseQuery } from './insightsData'
import { FileMark } from './UseMarks'
import type { useInsightsAddress } from './useInsightsAddress'
import { UseTable } from './UseTable'
import { useUseLinks } from './useUseLinks'

type Row = FileUse & { id: string }

const withId = (rows: FileUse[]): Row[] => rows.map((row) => ({ ...row, id: row.asset_id }))

/** How often each file of the brand was placed in a project or downloaded. */
export function FilesTab({ address }: { address: ReturnType<typeof useInsightsAddress> }) {
  const { t, i18n } = useTranslation('insights')
  const links = useUseLinks()
  const query = useQuery({
    ...fileUseQuery(useWorkspaceId(), address.days, address.wish),
    select: withId,
    placeholderData: keepPreviousData,
  })
  return (
    <UseTable
      query={query}
      address={address}
      usual="usage_count"
      label={t('files', 'Brand files')}
      searchLabel={t('searchFiles', 'Search files')}
      emptyText={t('noFilesText', 'Brand files appear here once somebody places or downloads one')}
      nameOf={links.nameOfFile}
      columns={[
        {
          id: 'asset_name',
          label: t('file', 'File'),
          width: 220,
          grow: 2,
          cell: (row) => {
            const href = links.fileAddress(row)
            return (
              <span className="flex min-w-0 items-center gap-2.5">
                <FileMark {...row} />
                {href ? (
                  <Link to={href} className="ring-inset-focus truncate font-medium">
                    {links.nameOfFile(row)}
                  </Link>
                ) : (
                  <span className="truncate">{links.nameOfFile(row)}</span>
                )}
              </span>
            )
          },
        },
        {
          id: 'asset_class',
          label: t('common:column.kind', 'Kind'),
          width: 140,
          cell: ({ asset_class }) => fileKind(asset_class, t),
        },
        {
          id: 'usage_count',
          label: t('templateDetail.actions.used', 'Used'),
          width: 110,
          isSortable: true,
          isEnd: true,
          cell: ({ usage_count }) => <span className="tnum">{usage_count.toLocaleString(i18n.language)}</span>,
        },
      ]}
      listRow={(row) => ({
        mark: <FileMark {...row} />,
        title: links.nameOfFile(row),
        end: row.usage_count.toLocaleString(i18n.language),
        detail: fileKind(row.asset_class, t),
        href: links.fileAddress(row),
      })}
    />
  )
}
