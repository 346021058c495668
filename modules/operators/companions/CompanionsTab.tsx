/*
 * Lists the companion apps in a table, each linked to its own screen. The rows come from
 * companionsQuery, the same query that screen reads, so opening an app can use the cached list.
 * Whether an app is connected is taken from its steps and shown by one badge, used in the table
 * and in the list rows alike. Loading, failure and an empty list are left to QueryView.
 */
import { useQuery } from '@tanstack/react-query'
import { Blocks } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { companionsQuery, type CompanionApp } from './companionsData'

/**
 * The slug fills the :slug part of the route, where CompanionScreen looks the app up again, so
 * both must use the same field.
 */
const hrefOf = ({ slug }: CompanionApp) => `/super-admin/apps/${slug}`

function ConnectedBadge({ app }: { app: CompanionApp }) {
  const { t } = useTranslation('rollout')
  // An app for which no steps were found has steps undefined and so reads as not connected, just
  // like one whose is_connected is false.
  return app.steps?.is_connected ? (
    <StatusBadge status="connected" variant="green" label={t('apps.connected', 'Connected')} />
  ) : (
    <StatusBadge status="not connected" variant="neutral" label={t('apps.notConnected', 'Not connected')} />
  )
}

/** Apps with data of their own, which move to the identity of the platform. */
export function CompanionsTab() {
  const { t } = useTranslation('rollout')
  return (
    <QueryView
      query={useQuery(companionsQuery)}
      errorTitle={t('apps.failed', 'Companion apps could not be loaded')}
      empty={
        <EmptyState
          icon={Blocks}
          title={t('apps.none', 'No companion apps yet')}
          text={t('apps.noneText', 'Apps from the catalog that keep data of their own appear here.')}
        />
      }
    >
      {(apps) => (
        <DataTable
          label={t('apps.companions', 'Companion apps')}
          rows={apps}
          nameOf={({ name }) => name}
          columns={[
            {
              id: 'name',
              label: t('apps.name', 'Name'),
              width: 220,
              sortBy: ({ name }) => name,
              cell: (app) => <RecordLink name={app.name} href={hrefOf(app)} hasMark={false} />,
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
              width: 130,
              // Sorts by the value the cell shows, including the 'Unknown' that companionsQuery
              // fills in for apps without a category.
              sortBy: ({ category }) => category,
              cell: ({ category }) => category,
            },
            {
              id: 'state',
              label: t('apps.database', 'Database'),
              width: 140,
              stays: true,
              // A component rather than a plain function, because the badge calls useTranslation
              // and a hook needs a component to run in.
              cell: (app) => <ConnectedBadge app={app} />,
            },
          ]}
          listRow={(app) => ({
            href: hrefOf(app),
            title: app.name,
            detail: app.description,
            badge: <ConnectedBadge app={app} />,
          })}
        />
      )}
    </QueryView>
  )
}
