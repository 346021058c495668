/*
 * Shows four counts for a workspace, fetched by one database procedure. The answer is a list of
 * rows of which only the first is used, and its fields are paired with translated labels to make
 * the rows of the table.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { QueryView } from '~/shared/ui/QueryView'

/**
 * The id is part of the key, so each workspace has its own cached counts.
 */
const footprintQuery = (workspaceId: string) =>
  backendQuery(['tenant-detail-workspace', workspaceId, 'footprint'], () =>
    backendClient.rpc('workspace_footprint', { p_workspace: workspaceId }),
  )

/**
 * Stands in when the answer is an empty list, so that the panel shows four zeros instead of
 * failing on a missing row.
 */
const nothing = { members: 0, folders: 0, apps: 0, integrations: 0 }

/** How much a workspace holds at this moment. */
export function FootprintPanel({ recordId }: { recordId: string }) {
  // The language of the interface, not that of the browser, sets the number format: 1234 reads
  // 1,234 in English and 1.234 in German.
  const { t, i18n } = useTranslation('rollout')
  return (
    <section aria-label={t('footprint.title', 'What it holds')} className="border-t px-5 py-4 text-sm">
      <h2 className="mb-2 font-semibold">{t('footprint.title', 'What it holds')}</h2>
      <QueryView query={useQuery(footprintQuery(recordId))} size="inline">
        {([{ members, folders, apps, integrations } = nothing]) => (
          <dl className="grid grid-cols-[1fr_auto] gap-y-1">
            {[
              [t('footprint.members', 'Members'), members] as const,
              [t('footprint.folders', 'Knowledge folders'), folders] as const,
              [t('footprint.apps', 'Kinds of apps'), apps] as const,
              [t('apps.integrations', 'Integrations'), integrations] as const,
            ].map(([label, value]) => (
              <div key={label} className="contents">
                <dt className="text-muted-foreground">{label}</dt>
                <dd className="tnum">{value.toLocaleString(i18n.language)}</dd>
              </div>
            ))}
          </dl>
        )}
      </QueryView>
    </section>
  )
}
