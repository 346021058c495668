import { Plus } from 'lucide-react'
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate, useParams } from 'react-router'
import { CompanyChoice } from '~/shared/companies/CompanyChoice'
import { companiesQuery } from '~/shared/companies/companiesQuery'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { CompanyEditor } from './CompanyEditor'
import { CompanyList } from './CompanyList'

/** Our own companies. A single one opens at once; of several there is a list first. */
export function EntitySettingsPage() {
  const { t } = useTranslation('legal')
  const { id } = useParams()
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const { loading } = useCurrentWorkspace()
  const query = useQuery(companiesQuery(workspaceId))
  const canEdit = useModuleAccess().canAccess('finance', 'contribute')
  const isList = !id && (query.data?.length ?? 0) > 1
  const actions = (
    <>
      {isList && <CompanyChoice />}
      {canEdit && !id && (query.data?.length ?? 0) > 0 && (
        <HeaderButton icon={Plus} label={t('add', 'Add entity')} onClick={() => void navigate('/ops/entity/new')} />
      )}
    </>
  )
  const opened = query.data?.find((company) => company.id === id)
  const title =
    id === 'new'
      ? t('newTitle', 'New Entity')
      : (opened?.entity_name ?? t('common:settingsEntity.pageTitle', 'Entity / Business Profile'))

  return (
    <Page
      title={title}
      width="page"
      actions={actions}
      path={
        id && (
          <Link to="/ops/entity" className="touch-target relative text-sm text-muted-foreground hover:text-foreground">
            {t('companies', 'Entities')} /
          </Link>
        )
      }
    >
      {!id && (
        <p className="mb-4 text-sm text-muted-foreground">
          {t(
            'common:settingsEntity.pageDescription',
            'Manage your legal entity details — used across invoices, contracts, and compliance documents',
          )}
        </p>
      )}
      <QueryView query={query} errorTitle={t('notLoaded', 'Your entities could not be loaded')}>
        {(companies) => {
          if (isList) return <CompanyList companies={companies} />
          const company = id ? companies.find((one) => one.id === id) : companies[0]
          if (id && id !== 'new' && !company) {
            return (
              <EmptyState
                title={t('gone', 'This entity is no longer here')}
                actions={<Button onClick={() => void navigate('/ops/entity')}>{t('companies', 'Entities')}</Button>}
              />
            )
          }
          // The first form begins with what the workspace knows of itself.
          if (loading) return null
          return (
            <CompanyEditor
              key={`${workspaceId} ${company?.id ?? 'new'}`}
              company={company ?? null}
              isFirst={companies.length === 0}
              canEdit={canEdit}
            />
          )
        }}
      </QueryView>
    </Page>
  )
}
