import { Building2, Phone, Plus, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CallButton } from '~/modules/phones/services/calls/CallButton'
import { useCallFromList } from '~/modules/phones/services/calls/useCallFromList'
import { companyAddress } from '~/shared/customers/company'
import { useTagOptions } from '~/modules/growth/services/contactChoices'
import { CustomerTools, ImportButton } from '~/modules/growth/services/CustomerTools'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { nextPart } from '~/packages/core/boot/promptPart'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { companyList, companyStatus } from './companies'
import { companyColumns } from './companyColumns'
import { CompanyStatusBadge } from './CompanyStatusBadge'
import { CompanyStatusFilter } from './CompanyStatusFilter'
import { onlySupplies, SupplierTag } from './SupplierTag'
import { useCompanies } from './useCompanies'

const NewCompanyDialog = nextPart(() => import('./NewCompanyDialog').then((file) => file.NewCompanyDialog))

export function CompaniesScreen() {
  const { t } = useTranslation('crm')
  const control = useRecordList(companyList)
  const { state, setFilter, openNew, closeNew, showNewest, newWith, isNarrowed } = control
  const companies = useCompanies(state)
  const { canEdit } = useCrmRights()
  const { callOne } = useCallFromList()
  const tags = useTagOptions('company_tags')
  const status = state.filters.status?.[0]
  const remove = (ids: string[]) => companies.remove.mutate(ids)
  const newCompany = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => openNew()}>
      {t('companies.new', 'New Company')}
    </Button>
  )

  return (
    <Page
      title={t('companies.title', 'Companies')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <CustomerTools kind="company" />
          {newCompany}
        </>
      }
    >
      <CompanyStatusFilter
        value={status === undefined ? 'all' : (companyStatus(status) ?? 'all')}
        onChange={(next) => setFilter('status', next === 'all' ? [] : [next])}
        counts={companies.counts.data}
      />
      <ListBar
        control={control}
        searchLabel={t('companies.search', 'Search companies')}
        columns={companyColumns}
        options={{ tags }}
        without={['status', ...(tags.length === 0 ? ['tags'] : [])]}
      />
      <RecordTable
        control={control}
        query={companies.page}
        columns={companyColumns}
        total={isNarrowed ? undefined : companies.counts.data?.all}
        label={t('companies.title', 'Companies')}
        nameOf={(company) => company.name}
        listRow={({ id, name, logo_url, industry, domain, phone, tags: own, status: stored }) => ({
          href: companyAddress(id),
          mark: <Avatar name={name} url={logo_url} size={36} shape="square" />,
          title: name,
          detail: industry ?? domain,
          badge: onlySupplies(own) ? <SupplierTag /> : <CompanyStatusBadge status={stored} />,
          menu: phone && <CallButton target={{ phone, name, companyId: id }} />,
        })}
        menuOf={
          canEdit
            ? ({ id, name, phone }) => [
                phone
                  ? {
                      label: t('contacts.call', 'Call'),
                      icon: Phone,
                      onSelect: () => callOne({ phone, name, companyId: id }),
                    }
                  : undefined,
                { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => remove([id]) },
              ]
            : undefined
        }
        actionsFor={
          canEdit
            ? (rows, clear) => [
                {
                  label: t('common:delete', 'Delete'),
                  icon: Trash2,
                  onSelect: () => {
                    remove(rows.map((row) => row.id))
                    clear()
                  },
                },
              ]
            : undefined
        }
        empty={
          <EmptyState
            icon={Building2}
            title={t('companies.empty', 'No companies yet')}
            text={t('companies.use', 'See a customer’s people, deals and documents in one place')}
            actions={
              canEdit && (
                <>
                  <ImportButton />
                  {newCompany}
                </>
              )
            }
          />
        }
        noMatch={t('companies.noMatch', 'No companies match')}
        failed={t('companies.failed', 'Companies could not be loaded')}
      />
      {newWith !== undefined && <NewCompanyDialog onClose={closeNew} onCreated={showNewest} />}
    </Page>
  )
}
