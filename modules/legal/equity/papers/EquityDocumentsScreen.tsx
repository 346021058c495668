import { useQuery } from '@tanstack/react-query'
import type { ComponentProps } from 'react'
import { useSearchParams } from 'react-router'
import { CompanyChoice } from '~/shared/companies/CompanyChoice'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BackToList } from '~/shared/ui/BackToList'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { equityHref } from '~/modules/legal/equity/equity'
import { NoCompany } from '~/modules/legal/equity/NoCompany'
import { useEquityRights, useRegister } from '~/modules/legal/equity/useEquity'
import { useCompanyOf } from '~/shared/companies/useCompanyOf'
import { EquityDocumentGenerator } from './EquityDocumentGenerator'
import { PaperTemplates } from './PaperTemplates'
import { grantFactsQuery } from './papersData'

/** The papers of a company's shares, and the texts from which they are written. */
export function EquityDocumentsScreen() {
  const { t } = useTranslation('equity')
  const { company, hasNoCompany } = useRegister()
  const { canEdit } = useEquityRights()
  const [address, setAddress] = useSearchParams()
  const grantId = address.get('grant') ?? ''
  const grant = useQuery(grantFactsQuery(grantId))
  const tab = address.get('tab') === 'templates' ? 'templates' : 'write'
  return (
    <Page
      title={t('paper.title', 'Equity documents')}
      ground="sheet"
      path={<BackToList href={equityHref} label={t('move.back', 'Go to Equity')} />}
      actions={<CompanyChoice />}
    >
      {hasNoCompany ? (
        <NoCompany />
      ) : canEdit ? (
        <>
          <Tabs
            label={t('paper.title', 'Equity documents')}
            tabs={[
              { value: 'write', label: t('paper.draft', 'Draft') },
              { value: 'templates', label: t('paper.templates', 'Templates') },
            ]}
            value={tab}
            onChange={(next) =>
              setAddress((before) => {
                before.set('tab', next)
                return before
              })
            }
          />
          {company && tab === 'templates' && <PaperTemplates entityId={company.id} />}
          {company && (
            // What was written stays while somebody looks at the templates.
            <div hidden={tab !== 'write'}>
              {grantId ? (
                <QueryView query={grant} errorTitle={t('grant.oneFailed', 'This grant could not be loaded')}>
                  {([facts]) => <PaperOfGrant company={company} grant={facts} />}
                </QueryView>
              ) : (
                <EquityDocumentGenerator key={company.id} company={company} />
              )}
            </div>
          )}
        </>
      ) : (
        <EmptyState title={t('move.closed', 'Only people who manage the finances can change who owns the company')} />
      )}
    </Page>
  )
}

type Props = ComponentProps<typeof EquityDocumentGenerator>

/** A grant names its own company, whichever was chosen before. */
function PaperOfGrant({ company, grant }: Props) {
  useCompanyOf({ entity_id: grant?.entity_id ?? null })
  const isTheirs = grant?.entity_id === company.id
  return <EquityDocumentGenerator key={company.id} company={company} grant={isTheirs ? grant : undefined} />
}
