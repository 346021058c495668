import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { MySignedPapers } from '~/modules/legal/services/signing/MySignedPapers'
import { MySignings } from '~/modules/legal/services/signing/MySignings'
import { MemberPage } from '~/shared/people/MemberPage'
import { policyCategories } from '~/modules/people/services/policies'
import { PolicyText } from '~/modules/people/services/PolicyText'
import { usePortalItems } from '~/modules/people/services/portalItems'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { OwnContracts } from './OwnContracts'
import { ownRecordQuery } from '~/modules/people/services/ownRecord'
import { useOwnPolicies, type OwnPolicy } from './useOwnPolicies'

/** What the person has to sign and to read, and what they have signed. */
export function DocumentsScreen() {
  const { t } = useTranslation('myHr')
  const { isItemVisible } = usePortalItems()
  const me = useQuery(ownRecordQuery(useWorkspaceId(), useUserId())).data?.[0]
  return (
    <MemberPage title={t('documents', 'Documents')}>
      <div className="grid gap-5">
        <MySignings className="bg-card" />
        <OwnPolicies canAccept={Boolean(me)} />
        {me && isItemVisible('contracts') && <OwnContracts employeeId={me.id} />}
        <MySignedPapers />
      </div>
    </MemberPage>
  )
}

function OwnPolicies({ canAccept }: { canAccept: boolean }) {
  const { t } = useTranslation('myHr')
  const { queries, policies, accept } = useOwnPolicies()
  const [params, setParams] = useSearchParams()
  const read = policies?.find(({ id }) => id === params.get('policy'))
  const close = () => setParams({}, { replace: true })
  return (
    <Card title={t('policies:title', 'Policies')} count={policies?.length || undefined}>
      {policies ? (
        <ul className="divide-y border-t">
          {policies.map((policy) => (
            <PolicyRow key={policy.id} policy={policy} onOpen={() => setParams({ policy: policy.id })} />
          ))}
          {policies.length === 0 && (
            <li className="px-4 py-3 text-sm text-muted-foreground">{t('policy.none', 'There are no policies yet')}</li>
          )}
        </ul>
      ) : (
        <QueryView query={queries.policies} size="panel">
          {() => (
            <QueryView query={queries.own} size="panel">
              {() => null}
            </QueryView>
          )}
        </QueryView>
      )}
      {read && (
        <Dialog
          size="lg"
          title={read.title}
          text={read.description ?? undefined}
          onClose={close}
          action={
            read.waits && canAccept
              ? {
                  label: t('policy.accept', 'Acknowledge'),
                  loading: accept.isPending,
                  onClick: () => accept.mutate(read.id, { onSuccess: close }),
                }
              : undefined
          }
        >
          <div className="text-base">
            <PolicyText content={read.content} />
          </div>
        </Dialog>
      )}
    </Card>
  )
}

function PolicyRow({ policy, onOpen }: { policy: OwnPolicy; onOpen: () => void }) {
  const { t } = useTranslation('myHr')
  const { title, category, version, waits, isAccepted } = policy
  const known = policyCategories[category]
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-2 px-4 py-2.5 text-sm">
      <span className="min-w-32 flex-1">
        <span className="block truncate font-medium">{title}</span>
        <span className="block truncate text-xs text-muted-foreground">
          {known ? t(known.key, known.english) : category} · v{version}
        </span>
      </span>
      {isAccepted && <StatusBadge status="accepted" variant="green" label={t('policy.acknowledged', 'Acknowledged')} />}
      <Button size="sm" variant={waits ? 'primary' : 'secondary'} onClick={onOpen}>
        {t('policy.view', 'View')}
      </Button>
    </li>
  )
}
