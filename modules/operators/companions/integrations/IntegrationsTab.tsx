/*
 * Lists the outside services in a table, opens a dialog to add or change one, and pushes the whole
 * list to the companion apps. The integrations and their enabled countries come from two queries
 * that are joined into one, so the table and the dialog always work on both together. A click on a
 * row or on the new button sets `opened`, and that state alone decides whether the dialog is there
 * and what it edits. The push runs apart from this as a mutation that reports its result per app
 * in a toast.
 */
import { colon } from '~/packages/core/languages/colon'
import { useMutation, useQueries } from '@tanstack/react-query'
import { Plug } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import { callFunction } from '~/packages/db/callFunction'
import { categoryNames } from '~/shared/connections/categoryNames'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { IntegrationDialog } from './IntegrationDialog'
import { integrationCountriesQuery, integrationsQuery, type Integration } from './integrationsData'

/** Writes the list into the companion apps, and says where it did not arrive. */
function usePush() {
  const { t } = useTranslation('rollout')
  return useMutation({
    // The call takes no list from the screen: it only names the kind of configuration to push.
    mutationFn: () => callFunction('omnar-remote-push', { action: 'push-all', config_type: 'integrations' }, 'results'),
    meta: { failureTitle: t('integrations.notPushed', 'Push failed') },
    // A call that succeeds can still carry apps that did not take the list, because each answer
    // has its own `ok`. That is why failures are sorted out here and not left to `failureTitle`,
    // which covers a call that fails as a whole.
    onSuccess: (results) => {
      const answers = Object.entries(results)
      const failed = answers.filter(([, { ok }]) => !ok)
      // With three answers of which one is not ok, `count` is 2: the toast is an error titled with
      // 2 apps, and its text names the slug and error of the third. If all three fail, `count` is
      // 0 and the title becomes the plain failure. An empty answer has no failures, so it gives
      // the ordinary title with 0.
      const count = answers.length - failed.length
      const title = t('integrations.pushed', 'Pushed integrations to {{count}} app(s)', { count })
      const text = failed.map(([slug, { error }]) => `${slug}${colon()}${error}`).join(' · ')
      showToast(
        failed.length === 0
          ? { title }
          : { kind: 'error', title: count > 0 ? title : t('integrations.notPushed', 'Push failed'), text },
      )
    },
  })
}

/**
 * Being built is asked before being enabled, so a row that is enabled but not built still shows as
 * for companion apps only.
 */
function OfferedBadge({ row: { is_enabled, is_built } }: { row: Integration }) {
  const { t } = useTranslation('rollout')
  if (!is_built) {
    return (
      <StatusBadge status="elsewhere" variant="neutral" label={t('integrations.elsewhere', 'Companion apps only')} />
    )
  }
  return is_enabled ? (
    <StatusBadge status="active" variant="green" label={t('integrations.offered', 'Offered')} />
  ) : (
    <StatusBadge status="off" variant="neutral" label={t('integrations.off', 'Switched off')} />
  )
}

/** The outside services that workspaces can connect. */
export function IntegrationsTab() {
  const { t } = useTranslation('rollout')
  // Undefined means closed, 'new' an empty form, and a row the form for that row. The row is the
  // object that was clicked, so a later refetch does not replace it while the dialog is open.
  const [opened, setOpened] = useState<Integration | 'new'>()
  const push = usePush()
  // The form of an integration changes its countries, too.
  const known = useQueries({
    queries: [integrationsQuery(), integrationCountriesQuery()],
    // `data` stays undefined until both queries have delivered, so the dialog never opens without
    // the countries. An empty array is truthy and therefore counts as delivered, which lets the
    // empty state appear. `places` holds the countries of all integrations; the dialog gets those
    // whose `integration_key` equals the key of the opened row, and none for a new one.
    combine: ([integrations, countries]) => ({
      data: integrations.data && countries.data && { rows: integrations.data, places: countries.data },
      isPending: integrations.isPending || countries.isPending,
      isPaused: integrations.isPaused || countries.isPaused,
      error: integrations.error ?? countries.error,
      // Either query may be the one that failed, so a retry asks for both.
      refetch: () => Promise.all([integrations.refetch(), countries.refetch()]),
    }),
  })
  // The wider type admits categories that have no entry. Such a category is shown and sorted by
  // its stored text, while a known one uses its translated name.
  const names: Record<string, Text | undefined> = categoryNames
  const categoryOf = ({ category }: Integration) => {
    const name = names[category]
    return name ? t(name.key, name.english) : category
  }
  return (
    <>
      <div className="flex shrink-0 justify-end gap-2 px-4 py-3 md:px-6">
        <Button loading={push.isPending} onClick={() => push.mutate()}>
          {t('integrations.push', 'Push to companion apps')}
        </Button>
        <Button variant="primary" onClick={() => setOpened('new')}>
          {t('integrations.new', 'New Integration')}
        </Button>
      </div>
      <QueryView query={known} errorTitle={t('integrations.failed', 'Integrations could not be loaded')}>
        {({ rows, places }) => (
          <>
            {rows.length === 0 ? (
              <EmptyState icon={Plug} title={t('integrations.none', 'No integrations yet')} />
            ) : (
              <DataTable
                label={t('apps.integrations', 'Integrations')}
                rows={rows}
                nameOf={({ name }) => name}
                columns={[
                  {
                    id: 'name',
                    label: t('apps.name', 'Name'),
                    width: 200,
                    sortBy: ({ name }) => name,
                    cell: (row) => <RowButton onClick={() => setOpened(row)}>{row.name}</RowButton>,
                  },
                  {
                    id: 'about',
                    label: t('apps.about', 'Purpose'),
                    width: 260,
                    grow: 2,
                    cell: ({ description }) => description,
                  },
                  {
                    id: 'category',
                    label: t('apps.category', 'Category'),
                    width: 170,
                    sortBy: categoryOf,
                    cell: categoryOf,
                  },
                  {
                    id: 'state',
                    label: t('common:statusLabel', 'Status'),
                    width: 130,
                    stays: true,
                    cell: (row) => <OfferedBadge row={row} />,
                  },
                ]}
                listRow={(row) => ({
                  // In the list form the second line is the description, or the category where the
                  // description is null. Saving turns an empty description into null, so this
                  // fallback does apply to rows left without one.
                  onOpen: () => setOpened(row),
                  title: row.name,
                  detail: row.description ?? categoryOf(row),
                  badge: <OfferedBadge row={row} />,
                })}
              />
            )}
            {opened && (
              <IntegrationDialog
                row={opened === 'new' ? undefined : opened}
                listed={rows}
                countries={places.flatMap(({ integration_key, country_code }) =>
                  opened !== 'new' && integration_key === opened.key && country_code ? country_code : [],
                )}
                onClose={() => setOpened(undefined)}
              />
            )}
          </>
        )}
      </QueryView>
    </>
  )
}
