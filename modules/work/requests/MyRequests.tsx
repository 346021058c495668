import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { Inbox } from 'lucide-react'
import { useState } from 'react'
import { mySigningsQuery } from '~/modules/legal/services/signing/mySigningsQuery'
import { useDeclineSigning } from '~/modules/legal/services/signing/useDeclineSigning'
import { useOpenSigning } from '~/modules/legal/services/signing/useOpenSigning'
import { DeclineDialog } from '~/modules/legal/services/signingPage/DeclineDialog'
import { ownLeaveAddress } from '~/shared/people/employee'
import { leaveTypeLabel } from '~/modules/people/services/leaveTypes'
import { pendingLeaveQuery } from '~/modules/people/services/ownLeave'
import { useCancelLeave } from '~/modules/people/services/useCancelLeave'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { MyRequestsList, type MyRequest } from '~/shared/flow/requests/MyRequestsList'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { TextLink } from '~/shared/ui/TextLink'
import { ErrorState } from '~/shared/ui/ErrorState'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { requestStatuses } from './requests'
import { ownOpenRequestsQuery } from './requestsData'
import { useRequestChanges } from './useRequestChanges'

/** Everything of one's own that is open, in one list: what one has asked for, and what one is asked to sign. */
export function MyRequests({
  hrefOf,
  closedHref,
}: {
  hrefOf: (request: { id: string }) => string
  closedHref: string
}) {
  const { t } = useTranslation('work')
  const { formatDateRange } = useLocaleFormat()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const requests = useQuery(ownOpenRequestsQuery(workspaceId, userId))
  const signings = useQuery(mySigningsQuery(userId))
  const leave = useQuery(pendingLeaveQuery(workspaceId, userId))
  const queries = [requests, signings, leave]
  const { open } = useOpenSigning()
  const { change } = useRequestChanges()
  const [asked, setAsked] = useState<MyRequest>()
  const close = () => setAsked(undefined)
  const failed = queries.filter(({ isError }) => isError)
  if (failed.length > 0) {
    return (
      <ErrorState
        title={t('requests.failed', 'Requests could not be loaded')}
        onRetry={() => failed.forEach((query) => void query.refetch())}
      />
    )
  }
  // Without a connection what was taken back is still in the list.
  const openOnes = requests.data?.filter(({ status }) => status !== 'closed')
  const all: MyRequest[] = [
    ...(signings.data ?? []).map(({ signer_id, name, sender, workspace, sent_at }) => ({
      id: signer_id,
      kind: 'signature' as const,
      title: name,
      detail: [sender, workspace].filter(Boolean).join(comma()),
      at: sent_at,
    })),
    ...(openOnes ?? []).map(({ id, title, request_number, status, requested_at, type }) => {
      const known = requestStatuses.find((one) => one.id === status)
      return {
        id,
        kind: 'request' as const,
        title,
        detail: [request_number, type?.name].filter(Boolean).join(' · '),
        status: status ?? 'new',
        statusLabel: known && t(known.label.key, known.label.english),
        at: requested_at ?? '',
        href: hrefOf({ id }),
      }
    }),
    ...(leave.data ?? []).map(({ id, leave_type, start_date, end_date, created_at }) => {
      const kind = leaveTypeLabel(leave_type)
      return {
        id,
        kind: 'leave' as const,
        title: t(kind.key, kind.english),
        detail: formatDateRange(start_date, end_date),
        status: 'pending',
        at: created_at,
        href: `${ownLeaveAddress}?leave=${id}`,
      }
    }),
  ]
  return (
    <div className="scroll-region px-4 py-4 md:px-6">
      <section aria-label={t('requests.mineOpen', 'My open requests')} className="max-w-page rounded-lg border bg-card">
        <MyRequestsList
          requests={all.toSorted((a, b) => b.at.localeCompare(a.at))}
          isLoading={queries.some(({ isPending }) => isPending)}
          emptyIcon={Inbox}
          emptyText={t('requests.mineNone', 'Nothing of yours is open')}
          onSign={({ id }) => open(id)}
          onDecline={setAsked}
          onCancelLeave={setAsked}
          onDismiss={setAsked}
        />
      </section>
      <p className="mt-3 text-sm">
        <TextLink to={closedHref}>{t('requests.mineClosed', 'What is finished or closed')}</TextLink>
      </p>
      {asked?.kind === 'signature' && <DeclineSignature request={asked} onClose={close} />}
      {asked?.kind === 'leave' && <CancelLeave request={asked} onClose={close} />}
      {asked?.kind === 'request' && (
        <ConfirmDialog
          title={t('requests.takeBackTitle', 'Take back “{{title}}”?', { title: asked.title })}
          text={t('requests.takeBackText', 'It is closed, and nobody works on it any longer.')}
          action={t('requests.takeBack', 'Take back')}
          loading={change.isPending}
          onConfirm={() => change.mutate({ changes: [{ id: asked.id, status: 'closed' }] }, { onSuccess: close })}
          onClose={close}
        />
      )}
    </div>
  )
}

type ActProps = { request: MyRequest; onClose: () => void }

const DeclineSignature = ({ request: { id }, onClose }: ActProps) => (
  <DeclineDialog decline={useDeclineSigning(id)} onClose={onClose} />
)

function CancelLeave({ request: { id, title, detail }, onClose }: ActProps) {
  const { t } = useTranslation('work')
  const cancel = useCancelLeave()
  return (
    <ConfirmDialog
      title={t('requests.cancelLeaveTitle', 'Cancel this leave request?')}
      text={[title, detail].filter(Boolean).join(comma())}
      action={t('requests.cancelLeave', 'Cancel request')}
      loading={cancel.isPending}
      onConfirm={() => cancel.mutate(id, { onSuccess: onClose })}
      onClose={onClose}
    />
  )
}
