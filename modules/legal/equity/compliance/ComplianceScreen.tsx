import { useQuery } from '@tanstack/react-query'
import { ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import { CompanyChoice } from '~/shared/companies/CompanyChoice'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { BackToList } from '~/shared/ui/BackToList'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { equityHref, isAmerican } from '~/modules/legal/equity/equity'
import { NoCompany } from '~/modules/legal/equity/NoCompany'
import { equityToday } from '~/modules/legal/equity/shares'
import { useEquityRights, useRegister } from '~/modules/legal/equity/useEquity'
import { CheckDialog } from './CheckDialog'
import { Checks } from './Checks'
import { checks, evaluateCheck, overallStatus, type CheckType } from './compliance'
import { ComplianceSummaryCard } from './ComplianceSummaryCard'

const types = Object.keys(checks) as CheckType[]

const checksQuery = (entityId: string) =>
  backendQuery(['equity-compliance', entityId], () =>
    backendClient.from('equity_compliance_records').select().eq('entity_id', entityId).order('created_at').order('id'),
  )

/** The limits that the law of the United States sets to companies that grant shares. */
export function ComplianceScreen() {
  const { t } = useTranslation('equity')
  const { company, entityId, hasNoCompany } = useRegister()
  const { canEdit } = useEquityRights()
  const records = useQuery(checksQuery(entityId))
  const [adding, setAdding] = useState<CheckType>()
  const today = equityToday()
  return (
    <Page
      title={t('compliance.title', 'Compliance')}
      ground="sheet"
      width="page"
      path={<BackToList href={equityHref} label={t('move.back', 'Go to Equity')} />}
      actions={<CompanyChoice />}
    >
      {hasNoCompany ? (
        <NoCompany />
      ) : company && !isAmerican(company) ? (
        <EmptyState
          icon={ShieldCheck}
          title={t('compliance.elsewhere', 'Nothing to check')}
          text={t('compliance.elsewhereText', 'These limits apply to companies in the United States')}
        />
      ) : (
        <QueryView query={records} errorTitle={t('compliance.failed', 'The checks could not be loaded')}>
          {(all) => {
            const byType = types.map((type) => ({ type, rows: all.filter(({ check_type }) => check_type === type) }))
            return (
              <div className="grid grid-cols-[minmax(0,1fr)] gap-10 py-4">
                <div className="grid gap-4 md:grid-cols-3">
                  {byType.map(({ type, rows }) => (
                    <ComplianceSummaryCard
                      key={type}
                      name={t(checks[type].title.key, checks[type].title.english)}
                      status={overallStatus(rows.map((row) => evaluateCheck(type, row, today).status))}
                      count={rows.length}
                    />
                  ))}
                </div>
                {byType.map(({ type, rows }) => (
                  <Checks key={type} type={type} rows={rows} onAdd={canEdit ? () => setAdding(type) : undefined} />
                ))}
              </div>
            )
          }}
        </QueryView>
      )}
      {adding && <CheckDialog type={adding} onClose={() => setAdding(undefined)} />}
    </Page>
  )
}
