import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Building2, Star, StarOff, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useParams } from 'react-router'
import type { Company } from '~/shared/customers/company'
import { companyQuery } from '~/shared/customers/useCompany'
import { NewActivity } from '~/modules/growth/services/NewActivity'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { useFeatureFlag } from '~/packages/core/rights/useFeatureFlags'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject } from '~/packages/db/jsonObject'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { Avatar } from '~/shared/ui/Avatar'
import { Tag } from '~/shared/ui/Tag'
import { AccountHealth } from './AccountHealth'
import { companyList } from './companies'
import { companiesPageQuery } from './companiesData'
import { CompanyDetails } from './CompanyDetails'
import { EnhanceCompany } from './enhancer/EnhanceCompany'
import { useCompanyChanges } from './useCompanyChanges'

function isMarked({ custom_fields }: Company, mark: 'is_vip' | 'is_enterprise'): boolean {
  const value = jsonObject(custom_fields)[mark]
  return value === true || value === 'true'
}

export function CompanyScreen() {
  const { t } = useTranslation('crm')
  const { id = '' } = useParams()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const { canEdit } = useCrmRights()
  const { update, remove } = useCompanyChanges()
  const { enabled: hasVips } = useFeatureFlag('vip_accounts')
  const mark = (company: Company, name: 'is_vip' | 'is_enterprise') =>
    void update(company.id, { custom_fields: { [name]: !isMarked(company, name) } }).catch(() => undefined)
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
          badge={
            <>
              {isMarked(company, 'is_vip') && <Tag color="purple">{t('companies.vip', 'VIP')}</Tag>}
              {isMarked(company, 'is_enterprise') && <Tag color="blue">{t('companies.enterprise', 'Enterprise')}</Tag>}
            </>
          }
          menu={
            canEdit
              ? [
                  hasVips && {
                    label: isMarked(company, 'is_vip')
                      ? t('companies.noVip', 'No longer a VIP')
                      : t('companies.makeVip', 'Mark as VIP'),
                    icon: isMarked(company, 'is_vip') ? StarOff : Star,
                    onSelect: () => mark(company, 'is_vip'),
                  },
                  hasVips && {
                    label: isMarked(company, 'is_enterprise')
                      ? t('companies.noEnterprise', 'No longer an enterprise account')
                      : t('companies.makeEnterprise', 'Mark as enterprise account'),
                    icon: Building2,
                    onSelect: () => mark(company, 'is_enterprise'),
                  },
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
