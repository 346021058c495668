/*
 * Draws two lists, tax tables by country and year and American rates by year, and keeps in state
 * which entry is open in a dialog. Rows of both lists go through the same component: a click on
 * the name opens the dialog, the menu holds the quick actions. Those actions run through one hook
 * whose mutations refresh both tables, while the dialogs save for themselves and report back by
 * closing. Deleting waits for a confirmation first; switching a table on or off does not.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { CirclePause, CirclePlay, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { EditorListSection } from '~/modules/operators/services/beginnings/EditorListSection'
import { taxCategoryName } from '~/modules/people/services/tax/taxCategory'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { writeDay } from '~/shared/ui/days'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { Tag } from '~/shared/ui/Tag'
import { americanRatesQuery, taxTablesQuery, type PlatformRates, type PlatformTaxTable } from './payrollTaxesData'
import { PlatformRatesDialog } from './PlatformRatesDialog'
import { PlatformTableDialog } from './PlatformTableDialog'

/**
 * Limits deletion to the two tables of this screen, so that a misspelt name fails at compile time
 * instead of reaching deleteRow.
 */
type Table = 'platform_tax_jurisdictions' | 'platform_payroll_tax_defaults'

/** By which figures workspaces can withhold tax from pay, each with where it was published and when somebody has compared both. */
export function PayrollTaxesScreen() {
  const { t, i18n } = useTranslation('payrollTaxes')
  // Three states in one: undefined is closed, 'new' is an empty dialog, and a row is that row
  // being edited. The dialog itself takes undefined for a new table, so 'new' is needed here to
  // tell it from closed.
  const [table, setTable] = useState<PlatformTaxTable | 'new'>()
  // The same three states for the rates, held apart from the tables so that closing one dialog
  // leaves the other alone.
  const [rates, setRates] = useState<PlatformRates | 'new'>()
  const { switchTable, askToDelete } = useTaxActions()
  // Follows the language of the interface: 'DE' reads Germany in English and Deutschland in
  // German.
  const names = new Intl.DisplayNames([i18n.language], { type: 'region' })
  // 'DE' and 2025 give "Germany, 2025". The code has to be shaped like a region code, because Intl
  // throws a RangeError on a malformed one.
  const nameOf = (one: PlatformTaxTable) => `${names.of(one.country_code) ?? one.country_code}, ${one.tax_year}`
  // Offers the switch to the opposite of the present state. It uses deletion, which is assigned
  // further down; this works because menuOf is first called while the list is drawn, after both
  // constants exist.
  const menuOf = (one: PlatformTaxTable): MenuEntry[] => [
    one.is_active
      ? {
          label: t('off', 'Stop offering'),
          icon: CirclePause,
          onSelect: () => switchTable.mutate({ id: one.id, is_active: false }),
        }
      : {
          label: t('on', 'Offer to workspaces'),
          icon: CirclePlay,
          onSelect: () => switchTable.mutate({ id: one.id, is_active: true }),
        },
    deletion(() => askToDelete('platform_tax_jurisdictions', one.id, nameOf(one))),
  ]
  const deletion = (onSelect: () => Promise<void>): MenuEntry => ({
    label: t('common:delete', 'Delete'),
    icon: Trash2,
    danger: true,
    // The promise is dropped on purpose: a failed deletion is reported through the mutation, not
    // through the menu.
    onSelect: () => void onSelect(),
  })
  // Both useQuery calls sit inside the JSX but still run on every render. They are hooks, so
  // neither may move into a condition or into the function that draws the rows.
  return (
    <Page
      title={t('nav:payrollTaxes', 'Payroll Taxes')}
      width="page"
      actions={
        <Button variant="primary" icon={Plus} onClick={() => setTable('new')}>
          {t('payroll:tax.new', 'New Tax Table')}
        </Button>
      }
    >
      <QueryView query={useQuery(taxTablesQuery())} errorTitle={t('failed', 'The tax tables could not be loaded')}>
        {(tables) => (
          <EditorListSection
            title={t('tables', 'Tax tables')}
            badge={tables.length}
            empty={t('noTables', 'Workspaces in countries without a table enter their own')}
          >
            <ul className="divide-y rounded-lg border bg-card">
              {tables.map((one) => (
                <TaxRow
                  key={one.id}
                  name={nameOf(one)}
                  details={[one.name, one.region_code, taxCategoryName(one.category, t)]}
                  checked={one}
                  isOff={!one.is_active}
                  menu={menuOf(one)}
                  onOpen={() => setTable(one)}
                />
              ))}
            </ul>
          </EditorListSection>
        )}
      </QueryView>
      <QueryView query={useQuery(americanRatesQuery())} errorTitle={t('ratesFailed', 'The rates could not be loaded')}>
        {(years) => (
          <EditorListSection
            title={t('rates', 'Rates of the United States')}
            badge={years.length}
            empty={t('noRates', 'Years without rates use the built-in ones')}
            controls={
              <Button size="sm" icon={Plus} onClick={() => setRates('new')}>
                {t('newRates', 'Add a year')}
              </Button>
            }
          >
            <ul className="divide-y rounded-lg border bg-card">
              {years.map((one) => (
                <TaxRow
                  key={one.id}
                  name={String(one.tax_year)}
                  details={[]}
                  checked={one}
                  menu={[deletion(() => askToDelete('platform_payroll_tax_defaults', one.id, String(one.tax_year)))]}
                  onOpen={() => setRates(one)}
                />
              ))}
            </ul>
          </EditorListSection>
        )}
      </QueryView>
      {table && <PlatformTableDialog table={table === 'new' ? undefined : table} onClose={() => setTable(undefined)} />}
      {rates && <PlatformRatesDialog rates={rates === 'new' ? undefined : rates} onClose={() => setRates(undefined)} />}
    </Page>
  )
}

/**
 * Holds the changes that need no dialog. Both mutations share the failure title and the refresh,
 * so either list can use them without handling the outcome itself.
 */
function useTaxActions() {
  const { t } = useTranslation('payrollTaxes')
  const refresh = useTableRefresh()
  const meta = { failureTitle: t('notSaved', 'This could not be saved') }
  // Names both tables whichever one was changed, so that a single handler fits both mutations.
  const onSuccess = () => refresh('platform_tax_jurisdictions', 'platform_payroll_tax_defaults')
  // Takes the wanted state instead of flipping the stored one, so sending the same request twice
  // ends in the same state.
  const switchTable = useMutation({
    mutationFn: ({ id, is_active }: { id: string; is_active: boolean }) =>
      changeRow('platform_tax_jurisdictions', id, { is_active }),
    onSuccess,
    meta,
  })
  const remove = useMutation({
    mutationFn: ({ table, id }: { table: Table; id: string }) => deleteRow(table, id),
    onSuccess,
    meta,
  })
  // Resolves once the question is answered, not once the row is gone. The name serves the question
  // alone; the row is found by table and id.
  const askToDelete = async (table: Table, id: string, name: string) => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete {{name}}?', { name }),
      text: t('deleteText', 'Workspaces that already use it keep their copy.'),
      action: t('common:delete', 'Delete'),
    })
    // A refusal ends here without any request.
    if (isSure) remove.mutate({ table, id })
  }
  return { switchTable, askToDelete }
}

type RowProps = {
  name: string
  details: (string | null)[]
  /**
   * Tax tables and rates both carry these two columns, so callers pass the whole row.
   */
  checked: { source: string | null; checked_on: string | null }
  /**
   * Left out for rates, which cannot be switched off and so never show the tag.
   */
  isOff?: boolean
  menu: MenuEntry[]
  onOpen: () => void
}

function TaxRow({ name, details, checked: { source, checked_on }, isOff = false, menu, onOpen }: RowProps) {
  const { t, i18n } = useTranslation('payrollTaxes')
  // Stays null without a day, and the line below the name drops empty parts: details "A", null and
  // "B" with source "C" and no day read "A · B · C", without a doubled separator.
  const compared = checked_on && t('checked', 'compared on {{day}}', { day: writeDay(checked_on, i18n.language) })
  return (
    <li className="flex items-center gap-3 px-4 py-3 text-sm">
      <div className="min-w-0 flex-1">
        <RowButton onClick={onOpen}>{name}</RowButton>
        <p className="text-muted-foreground wrap-anywhere">
          {[...details, source, compared].filter(Boolean).join(' · ')}
        </p>
      </div>
      {isOff && <Tag>{t('isOff', 'Not offered')}</Tag>}
      <MoreMenu name={name} entries={menu} />
    </li>
  )
}
