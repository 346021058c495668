/*
 * Lists accounts whose membership of the platform has ended, one row for each, from a single
 * shared query. QueryView takes the query and its error title, and calls the inner function with
 * the loaded accounts, which then chooses between an empty state and the list. The component keeps
 * no state and changes nothing, so what it shows follows the query cache alone.
 */
import { useQuery } from '@tanstack/react-query'
import { UserX } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { endedAccountsQuery } from '~/modules/operators/workspaces/workspacesData'

/** People whose accounts are deleted or deactivated. */
export function EndedAccounts() {
  // A row copes with missing data: the avatar takes its name from display_name, then from email,
  // and the time is left out when last_seen_at is empty. The badge knows two cases: 'deleted' is
  // red and reads Deleted, while every other status, null included, is neutral and reads
  // Deactivated. A third kind of status returned by the query would therefore need its own case
  // here.
  const { t } = useTranslation('admin')
  return (
    <QueryView
      query={useQuery(endedAccountsQuery)}
      errorTitle={t('deletedWorkspaces.accountsFailed', 'Ended accounts could not be loaded')}
    >
      {(accounts) =>
        accounts.length === 0 ? (
          <EmptyState icon={UserX} title={t('deletedWorkspaces.noAccounts', 'No deleted or deactivated accounts')} />
        ) : (
          <ul className="scroll-region divide-y border-t text-sm">
            {accounts.map(({ user_id, email, display_name, status, avatar_url, last_seen_at }) => (
              <li key={user_id} className="flex h-12 items-center gap-3 px-4 md:px-6">
                <Avatar name={display_name ?? email ?? ''} url={avatar_url} size={24} />
                <span className="min-w-0 flex-1 truncate">
                  <span className="font-medium">{display_name}</span>{' '}
                  <span className="text-muted-foreground">{email}</span>
                </span>
                {last_seen_at && (
                  <span className="text-muted-foreground max-md:hidden">
                    <Moment value={last_seen_at} />
                  </span>
                )}
                <StatusBadge
                  status={status ?? ''}
                  variant={status === 'deleted' ? 'red' : 'neutral'}
                  label={
                    status === 'deleted'
                      ? t('workspaces.deleted', 'Deleted')
                      : t('deletedWorkspaces.deactivated', 'Deactivated')
                  }
                />
              </li>
            ))}
          </ul>
        )
      }
    </QueryView>
  )
}
