import { useQuery } from '@tanstack/react-query'
import { PieChart } from 'lucide-react'
import { ownHoldingsQuery, ownSharesHref } from '~/modules/legal/services/ownHoldings'
import { useLocation } from 'react-router'
import { MemberPage } from '~/shared/people/MemberPage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { Card } from '~/shared/ui/Card'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { CertificateRow } from '~/modules/legal/equity/certificates/CertificateRow'
import { HeldShares } from './HeldShares'
import { MyGrantCard } from './MyGrantCard'
import { myCertificatesQuery, myGrantsQuery, myHoldingsQuery } from './mySharesData'

/** What the person holds and is to get, and nothing of anybody else. */
export function MySharesScreen() {
  const { t } = useTranslation('equity')
  const workspaceId = useWorkspaceId()
  const holdings = useQuery(ownHoldingsQuery(workspaceId))
  const grants = useQuery(myGrantsQuery(workspaceId))
  const certificates = useQuery(
    myCertificatesQuery(
      workspaceId,
      (holdings.data ?? []).map(({ id }) => id),
    ),
  )
  const failed = t('mine.failed', 'Your shares could not be loaded')
  const classes = useQuery(myHoldingsQuery(workspaceId))
  const held = classes.data ?? []
  const { entities } = useWorkspaceEntities()
  const companies = [...new Set(held.map(({ entity_id }) => entity_id))]
  const hasNone = classes.data?.length === 0 && grants.data?.length === 0 && !certificates.data?.length
  return (
    <MemberPage title={t('mine.title', 'My shares')} isFirst={useLocation().pathname !== ownSharesHref}>
      <QueryView query={holdings} errorTitle={failed} empty={<Nothing />}>
        {() => (
          <QueryView query={grants} errorTitle={failed} empty={null}>
            {() => null}
          </QueryView>
        )}
      </QueryView>
      <div className="grid gap-5">
        {classes.error && (
          <QueryView query={classes} size="panel" errorTitle={failed}>
            {() => null}
          </QueryView>
        )}
        {companies.map((id) => (
          <HeldShares
            key={id}
            company={entities.find((company) => company.id === id)}
            holdings={held.filter(({ entity_id }) => entity_id === id)}
          />
        ))}
        {grants.data?.map((grant) => (
          <MyGrantCard key={grant.id} grant={grant} />
        ))}
        {certificates.error && (
          <QueryView query={certificates} size="panel" errorTitle={failed}>
            {() => null}
          </QueryView>
        )}
        {certificates.data && certificates.data.length > 0 && (
          <Card title={t('certificates', 'Certificates')} count={certificates.data.length}>
            <ul className="divide-y border-t px-4">
              {certificates.data.map((certificate) => (
                <CertificateRow key={certificate.id} certificate={certificate} />
              ))}
            </ul>
          </Card>
        )}
        {holdings.data && holdings.data.length > 0 && hasNone && <Nothing />}
      </div>
    </MemberPage>
  )
}

function Nothing() {
  const { t } = useTranslation('equity')
  return (
    <EmptyState
      icon={PieChart}
      title={t('mine.none', 'No shares yet')}
      text={t('mine.noneText', 'Once your company grants you some, you see here how they vest')}
    />
  )
}
