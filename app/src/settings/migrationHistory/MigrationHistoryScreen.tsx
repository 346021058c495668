/*
 * Fetches three lists for the current user, workspaces, designs and files, and shows each in a
 * section of its own. The queries are independent: each has its own `QueryView`, so one that is
 * slow or fails does not hold back the others. A list that came back empty leaves out its section,
 * heading included, and only when all three are empty does the page show the empty state instead.
 * Rows do their own work from there: they start mutations and invalidate these lists, and the
 * fresh data arrives here through the same queries.
 */
import { useQuery } from '@tanstack/react-query'
import { History } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { ImportRow } from './ImportRow'
import { legacyAssetImportsQuery, legacyDesignImportsQuery, migrationRequestsQuery } from './migrationHistory'
import { MigrationRow } from './MigrationRow'

/** What the person has brought over from Glimmora, and how far it is. */
export function MigrationHistoryScreen() {
  const { t } = useTranslation('ui-settings')
  const userId = useUserId()
  const migrations = useQuery(migrationRequestsQuery(userId))
  // These rows are passed on with `total_designs` as `total` and a `skipped_count` of 0, because
  // `ImportRow` adds imported and skipped for both kinds. With 4 of 10 designs imported it
  // therefore shows 4 + 0 of 10.
  const designs = useQuery(legacyDesignImportsQuery(userId))
  const files = useQuery(legacyAssetImportsQuery(userId))
  // True only when all three lists have arrived and have no rows. While one is loading or has
  // failed without data, its `data?.length` is undefined, which is not 0, so the page keeps to the
  // query views and does not claim too early that there is nothing.
  const isEmpty = [migrations, designs, files].every(({ data }) => data?.length === 0)
  return (
    <Page title={t('migrationHistory.title', 'Migration History')} width="form">
      {isEmpty ? (
        <EmptyState
          icon={History}
          title={t('migrationHistory.none', 'Nothing brought over')}
          text={t(
            'migrationHistory.noneText',
            'Workspaces, designs and files that you bring from Glimmora appear here.',
          )}
        />
      ) : (
        <>
          <QueryView query={migrations}>
            {(all) =>
              all.length > 0 && (
                <FormSection columns={1} title={t('migrationHistory.workspaces', 'Workspaces')}>
                  <ul className="divide-y">
                    {all.map((migration) => (
                      <MigrationRow key={migration.id} migration={migration} />
                    ))}
                  </ul>
                </FormSection>
              )
            }
          </QueryView>
          <QueryView query={designs}>
            {(all) =>
              all.length > 0 && (
                <FormSection columns={1} title={t('migrationHistory.designs', 'Designs')}>
                  <ul className="divide-y">
                    {all.map((one) => (
                      <ImportRow
                        key={one.id}
                        kind="design"
                        row={{ ...one, total: one.total_designs, skipped_count: 0 }}
                      />
                    ))}
                  </ul>
                </FormSection>
              )
            }
          </QueryView>
          <QueryView query={files}>
            {(all) =>
              all.length > 0 && (
                <FormSection columns={1} title={t('migrationHistory.files', 'Files')}>
                  <ul className="divide-y">
                    {all.map((one) => (
                      <ImportRow key={one.id} kind="asset" row={{ ...one, total: one.total_assets }} />
                    ))}
                  </ul>
                </FormSection>
              )
            }
          </QueryView>
        </>
      )}
    </Page>
  )
}
