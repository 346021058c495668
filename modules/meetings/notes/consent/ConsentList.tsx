import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { MessageSquareCheck } from 'lucide-react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { requireChanged } from '~/shared/records/requireChanged'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { consentRequestsQuery } from './consentData'

/** Which clients have agreed to be recorded, and which were only asked. */
export function ConsentList() {
  const { t } = useTranslation('notes')
  const userId = useUserId()
  const queryClient = useQueryClient()
  const requests = useQuery(consentRequestsQuery(userId, useWorkspaceId()))
  const records = useQuery({
    queryKey: ['notetaker-consent-records', userId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('notetaker_consent_records')
        .select('request_id, revoked_at')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
  const revoke = useMutation({
    mutationFn: async (requestId: string) => {
      const { data } = await backendClient
        .from('notetaker_consent_records')
        .update({ revoked_at: new Date().toISOString() })
        .eq('request_id', requestId)
        .select('id')
        .throwOnError()
      requireChanged<unknown>(data)
    },
    onSettled: () =>
      Promise.all(
        ['notetaker-consent-records', 'notetaker-consent'].map((name) =>
          queryClient.invalidateQueries({ queryKey: [name] }),
        ),
      ),
    meta: { failureTitle: t('consent.notRevoked', 'This could not be saved') },
  })
  const isRevoked = (id: string) => records.data?.some((one) => one.request_id === id && one.revoked_at !== null)
  return (
    <QueryView
      query={requests}
      size="panel"
      empty={
        <EmptyState
          size="panel"
          icon={MessageSquareCheck}
          title={t('consent.none', 'Nobody has been asked yet')}
          text={t('consent.noneText', 'Choose a client when you record, and send them a link')}
        />
      }
    >
      {(rows) => (
        <ul className="divide-y rounded-lg border bg-card text-sm">
          {rows.map(({ id, patient_name, phone, status, created_at, expires_at }) => {
            const isExpired = status !== 'signed' && expires_at !== null && Date.parse(expires_at) < Date.now()
            const state = isRevoked(id) ? 'withdrawn' : isExpired ? 'expired' : status
            return (
              <li key={id} className="flex items-center gap-3 px-4 py-2.5">
                <span className="min-w-0 flex-1">
                  <span className="block truncate font-medium">{patient_name}</span>
                  <span className="text-muted-foreground">
                    {phone} · <Moment value={created_at} />
                  </span>
                </span>
                <StatusBadge
                  status={state}
                  label={state === 'opened' ? t('consent.openedState', 'Opened') : undefined}
                />
                {state === 'signed' && (
                  <MoreMenu
                    size="sm"
                    name={patient_name}
                    entries={[
                      {
                        label: t('consent.revoke', 'The client has withdrawn consent'),
                        danger: true,
                        onSelect: () => revoke.mutate(id),
                      },
                    ]}
                  />
                )}
              </li>
            )
          })}
        </ul>
      )}
    </QueryView>
  )
}
