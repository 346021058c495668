/*
 * Shows the open warnings above two ranked lists, invitations and storage. Both lists read the
 * same `quotaLeadersQuery` and pick their own rows by type, while the warnings have a query of
 * their own. `Limits` makes the one `write` function that turns an amount into text and passes it
 * down, so a warning and a list word the same kind alike. Closing a warning changes its row and
 * then refreshes both the warnings and the platform overview that counts them.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { WorkspaceName } from '~/modules/operators/services/WorkspaceName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { changeRow } from '~/shared/records/changeRow'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { QueryView } from '~/shared/ui/QueryView'
import { ScrollRegion } from '~/shared/ui/ScrollRegion'
import { platformOverviewQuery, quotaLeadersQuery, warningsQuery } from './healthData'

/** Which workspaces invite or store most, and which of them far more than others. */
export function Limits() {
  const { t, i18n } = useTranslation('admin')
  const leaders = useQuery(quotaLeadersQuery)
  // Storage is written as bytes, and whatever other kind comes is written as a number of
  // invitations. The count picks the wording: 1 gives "1 invitation", 12 gives "12 invitations".
  const write = (kind: string, amount: number) =>
    kind === 'storage'
      ? writeBytes(amount, i18n.language)
      : t('limits.invitations', '{{count}} invitations', { count: amount, defaultValue_one: '{{count}} invitation' })
  // `type` does two jobs: it is compared with the type of the rows and it is the kind given to
  // `write`. Renaming 'storage' here alone would empty that card and write its amounts as
  // invitations.
  const lists = [
    { type: 'invites', title: t('limits.invites', 'Most invitations today') },
    { type: 'storage', title: t('limits.storage', 'Most storage') },
  ]
  return (
    <ScrollRegion>
      <div className="grid grid-cols-1 gap-4 px-4 py-4 md:px-6 lg:grid-cols-2">
        <div className="lg:col-span-2">
          <Warnings write={write} />
        </div>
        {lists.map(({ type, title }) => (
          <Card key={type} title={title}>
            <QueryView query={leaders} size="panel">
              {(all) => {
                // Filtering keeps the order in which the rows arrived, so the ranking is the
                // server's. A type without rows leaves an empty list, which gets its own line
                // below.
                const own = all.filter((one) => one.type === type)
                return (
                  <ol className="pb-2">
                    {own.map(({ workspace_id, workspace_name, count }) => (
                      <CardRow key={workspace_id}>
                        <span className="min-w-0 flex-1 truncate">
                          <WorkspaceName id={workspace_id} name={workspace_name} />
                        </span>
                        <span className="tnum text-muted-foreground">{write(type, count)}</span>
                      </CardRow>
                    ))}
                    {own.length === 0 && <CardRow>{t('limits.none', 'None yet')}</CardRow>}
                  </ol>
                )
              }}
            </QueryView>
          </Card>
        ))}
      </div>
    </ScrollRegion>
  )
}

/**
 * Each row sets the amount beside the usual one, both written by the row's own kind, so the two
 * can be compared directly.
 */
function Warnings({ write }: { write: (kind: string, amount: number) => string }) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // Without the 'health' area the warnings can still be read, only the button is left out.
  const mayResolve = opensArea(useOperatorAreas(), 'health')
  // One mutation serves the whole list, so while a warning is being closed the button of every row
  // shows as loading.
  const resolve = useMutation({
    mutationFn: (id: string) => changeRow('abuse_flags', id, { resolved: true }),
    meta: { failureTitle: t('limits.notResolved', 'The warning could not be closed') },
    // The overview is refreshed too because it holds the number of open flags. Returning the
    // promise keeps the mutation pending until both refetches are through, so the buttons do not
    // come free over an outdated list.
    onSuccess: () =>
      Promise.all(
        [warningsQuery, platformOverviewQuery].map(({ queryKey }) => queryClient.invalidateQueries({ queryKey })),
      ),
  })
  return (
    <Card title={t('health.warnings', 'Open warnings')}>
      <QueryView query={useQuery(warningsQuery)} size="panel">
        {(open) => (
          <ul className="pb-2">
            {open.map(({ id, kind, amount, usual, workspace_id, workspace_name }) => (
              <CardRow key={id}>
                <span className="min-w-0 flex-1 truncate">
                  <WorkspaceName id={workspace_id} name={workspace_name} />
                  <span className="text-muted-foreground">
                    {' · '}
                    {t('limits.beyond', '{{amount}}, others {{usual}}', {
                      amount: write(kind, amount),
                      usual: write(kind, usual),
                    })}
                  </span>
                </span>
                {mayResolve && (
                  <Button size="sm" loading={resolve.isPending} onClick={() => resolve.mutate(id)}>
                    {t('limits.resolve', 'Dealt with')}
                  </Button>
                )}
              </CardRow>
            ))}
            {open.length === 0 && (
              <CardRow>{t('limits.calm', 'Nobody invites or stores far more than the others')}</CardRow>
            )}
          </ul>
        )}
      </QueryView>
    </Card>
  )
}
