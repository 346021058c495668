import { taxCategoryName } from '~/modules/people/services/tax/taxCategory'
import { useMutation, useQuery } from '@tanstack/react-query'
import { Download, Plus, Scale } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useSetupMenu } from '~/modules/people/services/useSetupMenu'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { countryCode, countryOptions } from '~/packages/core/countries'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { deleteRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useToday } from '~/shared/ui/useToday'
import { PayrollPage } from '~/modules/people/payroll/PayrollPage'
import { AmericanRates } from './AmericanRates'
import { type PayTaxTable, taxTablesQuery } from './taxData'
import { TaxTableDialog } from './TaxTableDialog'

/** By which tables tax is withheld. Those that the platform knows can be taken over. */
export function TaxTablesScreen() {
  const { t, i18n } = useTranslation('payroll')
  const [params] = useSearchParams()
  const today = useToday()
  const [opened, setOpened] = useState<PayTaxTable | 'new'>()
  const { currentWorkspace } = useCurrentWorkspace()
  const [country, setCountry] = useState(params.get('country') ?? countryOfWorkspace(currentWorkspace) ?? '')
  const [isAmerican, setAmerican] = useState(false)
  const { entities } = useWorkspaceEntities()
  const refresh = useTableRefresh()
  const workspaceId = useWorkspaceId()
  const names = new Intl.DisplayNames([i18n.language], { type: 'region' })
  const importTables = useMutation({
    mutationFn: async (p_country_code: string) => {
      const wish = { p_workspace_id: workspaceId, p_country_code }
      return (await backendClient.rpc('import_platform_tax_data', wish).throwOnError()).data
    },
    onSuccess: async (count) => {
      showToast({
        title: t('tax.imported', {
          defaultValue_one: '1 tax table added',
          defaultValue_other: '{{count}} tax tables added',
          count,
        }),
      })
      await refresh('payroll_tax_jurisdictions')
    },
    onError: (error, code) => {
      const isUnknown = 'hint' in error && error.hint === 'no_tax_data'
      showToast({
        kind: 'error',
        title: isUnknown
          ? t('tax.unknown', 'No platform tax data for {{country}}', { country: names.of(code) })
          : t('tax.notImported', 'The tax tables could not be added'),
      })
    },
    meta: { tellsFailure: true },
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('payroll_tax_jurisdictions', id),
    onSuccess: () => refresh('payroll_tax_jurisdictions'),
    meta: { failureTitle: t('tax.notDeleted', 'The tax table could not be deleted') },
  })
  const add = <HeaderButton icon={Plus} label={t('tax.new', 'New Tax Table')} onClick={() => setOpened('new')} />
  return (
    <PayrollPage scrolls={false} actions={add}>
      <div className="flex shrink-0 flex-wrap items-end gap-3 px-4 py-4 md:px-6">
        <div className="w-64">
          <Combobox
            label={t('tax.country', 'Country')}
            options={countryOptions(i18n.language)}
            value={country || null}
            onChange={(next) => setCountry(next ?? '')}
          />
        </div>
        <Button
          icon={Download}
          disabled={!country}
          loading={importTables.isPending}
          onClick={() => importTables.mutate(country)}
        >
          {t('tax.import', 'Import platform tax data')}
        </Button>
        {(country === 'US' || entities.some((one) => countryCode(one.country ?? one.jurisdiction ?? '') === 'US')) && (
          <Button onClick={() => setAmerican(true)}>{t('tax.american', 'Other rates of the United States')}</Button>
        )}
      </div>
      <QueryView
        query={useQuery(taxTablesQuery(workspaceId))}
        errorTitle={t('tax.failed', 'The tax tables could not be loaded')}
        empty={
          <EmptyState
            icon={Scale}
            title={t('tax.empty', 'No tax tables yet')}
            text={t('tax.use', 'Each country needs one for each year in which people are paid there')}
            actions={add}
          />
        }
      >
        {(tables) => <TaxTableList tables={tables} onEdit={setOpened} onDelete={remove.mutate} />}
      </QueryView>
      {isAmerican && <AmericanRates thisYear={Number(today.slice(0, 4))} onClose={() => setAmerican(false)} />}
      {opened && (
        <TaxTableDialog
          table={opened === 'new' ? undefined : opened}
          country={country}
          year={Number(params.get('year') ?? today.slice(0, 4))}
          onClose={() => setOpened(undefined)}
        />
      )}
    </PayrollPage>
  )
}

type TableProps = { tables: PayTaxTable[]; onEdit: (table: PayTaxTable) => void; onDelete: (id: string) => void }

/** For which country, year and people there is a table. */
function TaxTableList({ tables, onEdit, onDelete }: TableProps) {
  const { t, i18n } = useTranslation('payroll')
  const setupMenu = useSetupMenu()
  const names = new Intl.DisplayNames([i18n.language], { type: 'region' })
  const countryOf = ({ country_code }: PayTaxTable) => names.of(country_code) ?? country_code
  const nameOf = (table: PayTaxTable) => `${countryOf(table)}, ${table.tax_year}`
  const menuOf = (table: PayTaxTable) =>
    setupMenu(nameOf(table), { onEdit: () => onEdit(table), onDelete: () => onDelete(table.id) })
  const badge = ({ is_active }: PayTaxTable) => (
    <StatusBadge
      status={is_active ? 'active' : 'inactive'}
      label={is_active ? t('tax.on', 'In use') : t('tax.off', 'Not in use')}
    />
  )
  return (
    <DataTable
      label={t('tabs.tax', 'Tax tables')}
      rows={tables}
      nameOf={nameOf}
      menuOf={menuOf}
      columns={[
        {
          id: 'country',
          label: t('tax.country', 'Country'),
          width: 180,
          sortBy: countryOf,
          cell: (table) => <RowButton onClick={() => onEdit(table)}>{countryOf(table)}</RowButton>,
        },
        {
          id: 'year',
          label: t('tax.year', 'Year'),
          width: 80,
          stays: true,
          sortBy: ({ tax_year }) => tax_year,
          cell: ({ tax_year }) => <span className="tnum">{tax_year}</span>,
        },
        {
          id: 'name',
          label: t('deduction.name', 'Name'),
          width: 200,
          sortBy: ({ name }) => name,
          cell: ({ name }) => name,
        },
        {
          id: 'region',
          label: t('tax.region', 'Region'),
          width: 100,
          sortBy: ({ region_code }) => region_code,
          cell: ({ region_code }) => region_code,
        },
        {
          id: 'category',
          label: t('tax.category', 'Tax category'),
          width: 140,
          sortBy: ({ category }) => category,
          cell: ({ category }) => taxCategoryName(category, t),
        },
        {
          id: 'status',
          label: t('common:column.status', 'Status'),
          width: 120,
          stays: true,
          sortBy: ({ is_active }) => Number(!is_active),
          cell: badge,
        },
      ]}
      listRow={(table) => ({
        onOpen: () => onEdit(table),
        title: nameOf(table),
        detail: [table.name, table.region_code, taxCategoryName(table.category, t)].filter(Boolean).join(' · '),
        badge: badge(table),
      })}
    />
  )
}
