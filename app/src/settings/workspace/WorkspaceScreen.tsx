import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { useInvoiceDocument } from '~/modules/finance/services/invoiceDocument'
import { isWrongEmail } from '~/packages/core/people/isEmail'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { companyDetailsOf } from '~/packages/core/workspace/companyDetails'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useAskAboutVat } from '~/shared/companies/useAskAboutVat'
import { Page } from '~/shared/ui/Page'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tabs } from '~/shared/ui/Tabs'
import { BrandForm } from './BrandForm'
import { CompanyClock } from './CompanyClock'
import { CompanyForm } from './CompanyForm'
import { DocumentTemplates } from './DocumentTemplates'
import { EndOfWorkspace } from './end/EndOfWorkspace'
import { LiveInvoice } from './LiveInvoice'
import { UnsavedChangesBadge } from './UnsavedChangesBadge'
import { nameOf, useWorkspaceForm } from './useWorkspaceForm'

const tabNames = ['brand', 'company', 'documents', 'end'] as const
type TabName = (typeof tabNames)[number]

/** How the company looks, what stands on its papers, and the templates of these. */
export function WorkspaceScreen() {
  const { t } = useTranslation('ui-settings')
  const { currentWorkspace } = useCurrentWorkspace()
  return (
    <Page title={t('workspace.title', 'Workspace')} scrolls={false}>
      {currentWorkspace ? (
        <WorkspaceSettings key={currentWorkspace.id} workspace={currentWorkspace} />
      ) : (
        <div className="px-4 md:px-6">
          <Skeleton />
        </div>
      )}
    </Page>
  )
}

type Workspace = Parameters<typeof useWorkspaceForm>[0]

function WorkspaceSettings({ workspace }: { workspace: Workspace }) {
  const { t } = useTranslation('ui-settings')
  const [params, setParams] = useSearchParams()
  const { isOwner } = useUserRole()
  const tabs = tabNames.filter((name) => name !== 'end' || isOwner)
  const tab = tabs.find((name) => name === params.get('tab')) ?? 'brand'
  const isForm = tab === 'brand' || tab === 'company'
  const form = useWorkspaceForm(workspace)
  const { brand, company, isBrandChanged, isCompanyChanged, save } = form
  const { records, isSample } = useInvoiceDocument()
  const askAboutVat = useAskAboutVat()
  const drawn = records && { ...records, branding: brand, company }
  const wrongTab = !nameOf(brand) ? 'brand' : isWrongEmail(company.email) ? 'company' : undefined
  const open = (next: string) => setParams(next === 'brand' ? {} : { tab: next }, { replace: true })
  const labels: Record<TabName, string> = {
    brand: t('workspace.brand', 'Brand'),
    company: t('workspace.company', 'Company'),
    documents: t('workspace.documents', 'Documents'),
    end: t('workspace.dangerZone.tab', 'Delete workspace'),
  }
  return (
    <>
      <div>
        <Tabs
          isPageWide
          label={t('workspace.title', 'Workspace')}
          value={tab}
          onChange={open}
          tabs={tabs.map((value) => ({ value, label: labels[value] }))}
        />
      </div>
      <div className="flex min-h-0 flex-1 flex-col lg:flex-row">
        {isForm && drawn && <LiveInvoice records={drawn} isSample={isSample} />}
        <div className="min-h-64 min-w-0 short:min-h-0 flex-1 overflow-y-auto lg:min-h-0">
          <div className="relative px-4 py-4 md:px-6">
            {isForm && (
              <UnsavedChangesBadge
                className="absolute end-4 top-6 md:end-6"
                hasChanges={tab === 'brand' ? isBrandChanged : isCompanyChanged}
              />
            )}
            {/* The first section has nothing above it. */}
            <div>
              {tab === 'brand' && <BrandForm {...form} styleId={records?.styleId} />}
              {tab === 'company' && <CompanyForm {...form} />}
              {tab === 'company' && <CompanyClock workspaceId={workspace.id} />}
              {tab === 'documents' && <DocumentTemplates workspace={workspace} records={drawn} />}
              {tab === 'end' && <EndOfWorkspace workspace={workspace} />}
            </div>
            <SaveBar
              part=""
              isChanged={isBrandChanged || isCompanyChanged}
              loading={save.isPending}
              onDiscard={form.discard}
              onSave={async () => {
                if (wrongTab) return open(wrongTab)
                const stored = companyDetailsOf(workspace.settings.company_details).vat_number
                if (await askAboutVat(company.vat_number, stored)) save.mutate()
              }}
            />
          </div>
        </div>
      </div>
    </>
  )
}
