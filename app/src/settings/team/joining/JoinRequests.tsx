import { UserPlus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { standardRole } from '~/packages/core/rights/heldRole'
import { roleLabels } from '~/packages/core/rights/roles'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { DenyDialog } from './DenyDialog'
import type { JoinRequest } from './joinRequests'
import { useJoinRequests } from './useJoinRequests'

/** People who wait to be let in, in one line above the members. Without any the page says nothing of them. */
export function JoinRequests() {
  const { t } = useTranslation('ui-settings')
  const { requests, decide, dismissAll } = useJoinRequests()
  const [isOpen, setOpen] = useState(false)
  const [denied, setDenied] = useState<JoinRequest>()
  const [only, ...others] = requests
  const isOne = others.length === 0

  const deny = (request: JoinRequest) => {
    // By a link anybody may have asked; whoever is refused because of their address may read why.
    if (request.link) decide.mutate({ request, isApproved: false })
    else setDenied(request)
  }
  const dismiss = async () => {
    const isSure = await askToConfirm({
      title: t('team.dismissTitle', 'Dismiss all requests?'),
      text: t('team.dismissText', 'Nobody is told, and they may ask again.'),
      action: t('team.dismiss', 'Dismiss all'),
    })
    if (isSure) dismissAll.mutate()
  }
  const row = (request: JoinRequest) => (
    <RequestRow
      key={request.id}
      request={request}
      isBusy={decide.isPending}
      onApprove={() => decide.mutate({ request, isApproved: true })}
      onDeny={() => deny(request)}
    />
  )
  return (
    <>
      {only && (
        <section
          aria-label={t('team.joinRequests', 'Waiting to join')}
          className="max-h-72 shrink-0 overflow-y-auto border-b bg-amber-soft px-4 md:px-6"
        >
          {!isOne && (
            <div className="flex min-h-11 items-center gap-3 text-sm">
              <UserPlus size={16} className="shrink-0 text-amber-text" aria-hidden />
              <p className="min-w-0 flex-1 font-medium text-amber-text">
                {t('team.askToJoin', '{{count}} people ask to join', { count: requests.length })}
              </p>
              {isOpen && (
                <Button size="sm" variant="ghost" loading={false} onClick={() => dismiss()}>
                  {t('team.dismiss', 'Dismiss all')}
                </Button>
              )}
              <Button size="sm" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
                {isOpen ? t('team.hideRequests', 'Hide') : t('team.showRequests', 'Show')}
              </Button>
            </div>
          )}
          {(isOne || isOpen) && <ul className="divide-y [&>*]:border-amber/25">{requests.map(row)}</ul>}
        </section>
      )}
      {denied && (
        <DenyDialog
          email={denied.email}
          onDeny={(note) => {
            decide.mutate({ request: denied, isApproved: false, note })
            setDenied(undefined)
          }}
          onClose={() => setDenied(undefined)}
        />
      )}
    </>
  )
}

type RowProps = { request: JoinRequest; isBusy: boolean; onApprove: () => void; onDeny: () => void }

function RequestRow({ request, isBusy, onApprove, onDeny }: RowProps) {
  const { t } = useTranslation('ui-settings')
  const { email, email_domain, requested_role, created_at, link } = request
  const role = roleLabels[standardRole(requested_role)]
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-2 py-2 text-sm">
      <p className="min-w-0 flex-1 basis-56">
        <span className="font-medium wrap-anywhere">{t('team.asksToJoin', '{{email}} asks to join', { email })}</span>{' '}
        <span className="text-muted-foreground">
          {t('team.asAndBy', 'as {{role}}, by {{way}}', {
            role: t(role.key, role.english),
            way: link?.name ?? email_domain,
          })}
          {' · '}
          <Day value={created_at} />
        </span>
      </p>
      <span className="flex gap-2">
        <Button size="sm" disabled={isBusy} onClick={onDeny}>
          {t('team.deny', 'Deny')}
        </Button>
        <Button size="sm" variant="primary" disabled={isBusy} onClick={onApprove}>
          {t('team.approve', 'Approve')}
        </Button>
      </span>
    </li>
  )
}
