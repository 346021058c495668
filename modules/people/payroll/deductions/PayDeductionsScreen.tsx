/*
 * Lists a workspace's standing deductions and lets a person add, change or delete them. One query
 * brings the deductions with their employee, a second brings what has been taken so far, and the
 * table joins the two by id to work out what is left. The screen keeps the state that opens the
 * dialog and runs the deletion, while the table reports clicks back to it through callbacks. After
 * a deletion the screen asks for a refresh, so the rows change by being read again and not by
 * being edited here.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { CircleMinus, Plus } from 'lucide-react'
import { useState } from 'react'
import { employeeAddress } from '~/shared/people/employee'
import { useSetupMenu } from '~/modules/people/services/useSetupMenu'
import { useSalaryCurrency } from '~/modules/people/services/useSalaryCurrency'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { allRowsQuery } from '~/packages/db/backendQuery'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { deleteRow } from '~/shared/records/changeRow'
import { DataTable } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { RowButton } from '~/shared/ui/RowButton'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { PayrollPage } from '~/modules/people/payroll/PayrollPage'
import { DeductionDialog } from './DeductionDialog'
import { deductionFrequencies, deductionKinds } from './deductions'

/**
 * The employee comes along as a nested row, because the table needs the name for its link and the
 * currency for the amounts. Ordering by id as well settles rows created at the same moment, so
 * they do not swap places between two reads.
 */
const deductionsQuery = (workspaceId: string) =>
  allRowsQuery(['employee_deductions', workspaceId], () =>
    backendClient
      .from('employee_deductions')
      .select('*, employee:employees(id, legal_name, salary_currency)')
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false })
      .order('id'),
  )

/**
 * The key begins like that of the deductions, so an invalidation by that beginning reaches these
 * sums too. The last part keeps the two answers apart in the cache.
 */
const takenQuery = (workspaceId: string) =>
  allRowsQuery(['employee_deductions', workspaceId, 'taken'], () =>
    backendClient.rpc('read_taken_deductions', { p_workspace_id: workspaceId }).order('id'),
  )

/**
 * Taken from the query's answer, so a change to the selected columns shows up as a type error
 * where a row is used.
 */
export type StandingDeduction = AnswerOf<typeof deductionsQuery>[number]

/** What is taken from people's pay each time. */
export function PayDeductionsScreen() {
  const { t } = useTranslation('payroll')
  // Undefined means that the dialog is closed, 'new' opens it without a deduction, and a row opens
  // it to edit that row.
  const [opened, setOpened] = useState<StandingDeduction | 'new'>()
  const refresh = useTableRefresh()
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('employee_deductions', id),
    onSuccess: () => refresh('employee_deductions', 'pay_runs'),
    meta: { failureTitle: t('notDeletedDeduction', 'The deduction could not be deleted') },
  })
  // One element serves both the page header and the empty state, so both open the dialog in the
  // same way.
  const add = <HeaderButton icon={Plus} label={t('deduction.new', 'New Deduction')} onClick={() => setOpened('new')} />
  // The hooks for the query and the workspace are called inside this JSX. An early return placed
  // above it would change the order of hooks between renders, which React forbids. The dialog is
  // mounted only while something is opened, so whatever state it holds is dropped on closing.
  return (
    <PayrollPage scrolls={false} actions={add}>
      <QueryView
        query={useQuery(deductionsQuery(useWorkspaceId()))}
        errorTitle={t('deduction.failed', 'The deductions could not be loaded')}
        empty={
          <EmptyState
            icon={CircleMinus}
            title={t('deduction.empty', 'No deductions yet')}
            text={t('deduction.use', 'A pension or a loan is taken from the pay each time, until you stop it')}
            actions={add}
          />
        }
      >
        {(rows) => <DeductionTable deductions={rows} onEdit={setOpened} onDelete={remove.mutate} />}
      </QueryView>
      {opened && (
        <DeductionDialog deduction={opened === 'new' ? undefined : opened} onClose={() => setOpened(undefined)} />
      )}
    </PayrollPage>
  )
}

type TableProps = {
  /**
   * Editing hands over the whole row, since the dialog is filled from it; deleting needs no more
   * than the id.
   */
  deductions: StandingDeduction[]
  onEdit: (deduction: StandingDeduction) => void
  onDelete: (id: string) => void
}

/** What is taken from whom, how much of it and how often. */
function DeductionTable({ deductions, onEdit, onDelete }: TableProps) {
  const { t, i18n } = useTranslation('payroll')
  const setupMenu = useSetupMenu()
  // The table does not wait for these sums: until they arrive, what is left is undefined and shows
  // as a dash. With a total of 1000 and 400 taken, 600 is left; with 1100 taken, the result is
  // held at 0. A deduction without an entry here counts as 0 taken.
  const { data: taken } = useQuery(takenQuery(useWorkspaceId()))
  /** What is still to be taken of a sum that ends. */
  const leftOf = ({ id, total_amount }: StandingDeduction) =>
    total_amount === null || !taken
      ? undefined
      : Math.max(0, total_amount - (taken.find((one) => one.id === id)?.amount ?? 0))
  const menuOf = (row: StandingDeduction) =>
    setupMenu(row.name, { onEdit: () => onEdit(row), onDelete: () => onDelete(row.id) })
  const currencyOf = useSalaryCurrency()
  // The currency follows the employee of the row, so one column can hold several currencies.
  const money = (amount: number, { employee }: StandingDeduction) =>
    writeExactly(amount, currencyOf(employee), i18n.language)
  // The percentage is stored as a whole number, while the percent style multiplies by 100. So 12.5
  // becomes 0.125 here and is written as 12.5 percent.
  const share = (percentage: number) =>
    (percentage / 100).toLocaleString(i18n.language, { style: 'percent', maximumFractionDigits: 2 })
  // A deduction can have a sum, a percentage or both: 50 and 5 percent are joined by a plus, the
  // money first. The test is against null, so a sum of 0 is still written.
  const amountOf = (row: StandingDeduction) =>
    [row.amount !== null && money(row.amount, row), row.percentage !== null && share(row.percentage)]
      .filter(Boolean)
      .join(' + ')
  // A name that is missing from the record gives undefined, so its cell stays empty and nothing
  // fails on a missing key.
  const word = (words: typeof deductionKinds, name: string) => {
    const known = words[name]
    return known && t(known.key, known.english)
  }
  // Used for sorting and for the cell alike, so kinds are sorted by the word shown and not by the
  // stored code.
  const kindOf = ({ deduction_type }: StandingDeduction) => word(deductionKinds, deduction_type)
  // Having nothing left goes before the active flag, so a loan that is fully taken reads as paid
  // back even while it is active. A deduction without a total has undefined left, not 0, and goes
  // by the flag.
  const badge = (row: StandingDeduction) =>
    leftOf(row) === 0 ? (
      <StatusBadge status="paid" label={t('deduction.paidBack', 'Paid back')} />
    ) : (
      <StatusBadge
        status={row.is_active ? 'active' : 'inactive'}
        label={row.is_active ? t('deduction.isActive', 'Active') : t('tax.off', 'Not in use')}
      />
    )
  const writeLeft = (row: StandingDeduction) => {
    const left = leftOf(row)
    return left === undefined ? '—' : money(left, row)
  }
  return (
    <DataTable
      label={t('tabs.deductions', 'Deductions')}
      rows={deductions}
      nameOf={({ name }) => name}
      menuOf={menuOf}
      columns={[
        {
          id: 'name',
          label: t('deduction.name', 'Name'),
          width: 180,
          sortBy: ({ name }) => name,
          cell: (row) => <RowButton onClick={() => onEdit(row)}>{row.name}</RowButton>,
        },
        {
          id: 'employee',
          label: t('single.employee', 'Employee'),
          width: 180,
          stays: true,
          sortBy: ({ employee }) => employee?.legal_name,
          cell: ({ employee }) =>
            employee && <RecordLink name={employee.legal_name} href={employeeAddress(employee.id)} />,
        },
        { id: 'kind', label: t('single.type', 'Kind'), width: 110, sortBy: kindOf, cell: kindOf },
        {
          id: 'status',
          label: t('common:column.status', 'Status'),
          width: 110,
          // False counts as 0 and true as 1, so negating the flag puts active deductions first in
          // ascending order.
          sortBy: ({ is_active }) => Number(!is_active),
          cell: badge,
        },
        {
          id: 'from',
          label: t('deduction.from', 'From'),
          width: 118,
          sortBy: ({ effective_date }) => effective_date,
          cell: ({ effective_date }) => <Day value={effective_date} />,
        },
        {
          id: 'pretax',
          label: t('deduction.isPretax', 'Taken before tax'),
          width: 150,
          sortBy: ({ is_pretax }) => Number(!is_pretax),
          cell: ({ is_pretax }) => (is_pretax ? t('common:yes', 'yes') : t('common:no', 'no')),
        },
        {
          id: 'frequency',
          label: t('deduction.frequency', 'Taken'),
          width: 110,
          // Sorts by the stored code, so the order stays the same in each language.
          sortBy: ({ frequency }) => frequency,
          cell: ({ frequency }) => word(deductionFrequencies, frequency),
        },
        {
          id: 'amount',
          label: t('deduction.amount', 'Amount'),
          width: 120,
          isEnd: true,
          stays: true,
          // The sum decides when there is one, and the percentage stands in when the sum is null.
          sortBy: ({ amount, percentage }) => amount ?? percentage,
          cell: amountOf,
        },
        {
          id: 'left',
          label: t('deduction.left', 'Left'),
          width: 120,
          isEnd: true,
          stays: true,
          sortBy: leftOf,
          cell: writeLeft,
        },
      ]}
      listRow={(row) => ({
        // In the list form, the amount left is mentioned only while it is above 0, since both
        // undefined and 0 drop out. A badge appears only for a deduction that is not in use or is
        // paid back; a running one goes without.
        onOpen: () => onEdit(row),
        title: row.name,
        end: amountOf(row),
        detail: [
          row.employee?.legal_name,
          word(deductionFrequencies, row.frequency),
          leftOf(row) && t('deduction.amountLeft', '{{amount}} left', { amount: writeLeft(row) }),
        ]
          .filter(Boolean)
          .join(' · '),
        badge: (!row.is_active || leftOf(row) === 0) && badge(row),
      })}
    />
  )
}
