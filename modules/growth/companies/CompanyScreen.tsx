import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useParams } from 'react-router'
import { companyQuery } from '~/modules/growth/services/useCompany'
import { NewActivity } from '~/modules/growth/services/NewActivity'
import { useCrmRights } from '~/modules/growth/services/useCrmRights'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { Avatar } from '~/shared/ui/Avatar'
import { AccountHealth } from './AccountHealth'
import { companyList } from './companies'
import { companiesPageQuery } from './companiesData'
import { CompanyDetails } from './CompanyDetails'
import { EnhanceCompany } from './enhancer/EnhanceCompany'
import { useCompanyChanges } from './useCompanyChanges'

export function CompanyScreen() {
  const { t } = useTranslation('crm')
  const { id = '' } = useParams()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const { canEdit } = useCrmRights()
  const { update, remove } = useCompanyChanges()
  return (
    <RecordView
      query={useQuery(companyQuery(workspaceId, id))}
      failed={t('companies.oneFailed', 'This company could not be loaded')}
      missing={t('companies.missing', 'This company no longer exists, or you do not have access')}
      list={companyList}
    >
      {(company) => (
        <RecordPage
          kind="company"
          id={company.id}
          title={company.name}
          mark={<Avatar name={company.name} url={company.logo_url} size={36} shape="square" />}
          list={companyList}
          readPage={(state) => queryClient.fetchQuery(companiesPageQuery(workspaceId, state))}
          actions={canEdit && (company.website || company.domain) && <EnhanceCompany companyId={company.id} />}
          menu={
            canEdit
              ? [
                  {
                    label: t('common:delete', 'Delete'),
                    icon: Trash2,
                    danger: true,
                    onSelect: () => {
                      remove.mutate([company.id])
                      void navigate(companyList.href)
                    },
                  },
                ]
              : undefined
          }
          details={
            <>
              <AccountHealth companyId={company.id} />
              <CompanyDetails
                key={company.id}
                company={company}
                save={canEdit ? (changes) => update(company.id, changes) : undefined}
              />
            </>
          }
        >
          <NewActivity key={company.id} companyId={company.id} />
          <RecordTimeline kind="company" recordId={company.id} />
        </RecordPage>
      )}
    </RecordView>
  )
}
