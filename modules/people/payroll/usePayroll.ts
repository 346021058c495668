/*
 * Gathers the writes behind pay runs into mutations that share one translator, one caller and one
 * refresh. Some change a single row, others change rows and then have the server calculate the run
 * again. Reading again hangs on onSettled, so it happens after failures too, when part of a longer
 * change may already be stored. Success messages come from the mutations themselves, failure
 * titles travel in their meta.
 */
import { inSentence } from '~/packages/core/languages/inSentence'
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { callFunction } from '~/packages/db/callFunction'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { showToast } from '~/shared/ui/showToast'
import { stateOf } from './payroll'
import type { PayRun, ShownDifference } from './payrollData'

type NewRun = Omit<Database['public']['Tables']['pay_runs']['Insert'], 'workspace_id'> & { id: string }
/**
 * The wish decides what is stored for a difference of, say, 120: "leave" writes 120 as
 * left_amount, "correct" writes null there, and "undo" deletes the row.
 */
type Correction = { run: PayRun; difference: ShownDifference; wish: 'correct' | 'leave' | 'undo' }
type VariablePay = {
  runId: string
  employeeId: string
  bonusAmount: number
  commissionAmount: number
  hours: number | null
}

/** What can be done with pay runs. All lists that show them are read again afterwards. */
export function usePayroll() {
  const { t } = useTranslation('payroll')
  const refresh = useTableRefresh()
  const caller = useCaller()
  const onSettled = () => refresh('pay_runs', 'payslips')
  const create = useMutation({
    mutationFn: async (run: NewRun) => {
      // The caller chooses the id, and an upsert goes by the primary key unless told otherwise, so
      // sending the same run twice writes one row. Selecting the id makes the database return what
      // it wrote, which requireChanged needs to look at.
      const row = { ...run, workspace_id: caller().workspaceId }
      requireChanged((await backendClient.from('pay_runs').upsert(row).select('id').throwOnError()).data)
    },
    onSuccess: () => showToast({ title: t('created', 'Pay run created') }),
    onSettled,
    meta: { failureTitle: t('notCreated', 'The pay run could not be created') },
  })
  const move = useMutation({
    mutationFn: ({ id, status }: { id: string; status: string }) => changeRow('pay_runs', id, { status }),
    // The new status is taken from what was passed to the mutation, not from the answer, and its
    // label is translated before it is set into the sentence.
    onSuccess: (_, { status }) => {
      const { label } = stateOf(status)
      showToast({
        title: t('moved', 'Pay run {{status}}', { status: inSentence(t(label.key, label.english)) }),
      })
    },
    onSettled,
    meta: { failureTitle: t('notMoved', 'The pay run could not be changed') },
  })
  const calculate = useMutation({
    mutationFn: (payRunId: string) => callFunction('calculate-pay-run', { payRunId }),
    onSuccess: () => showToast({ title: t('calculated', 'Payroll calculated successfully') }),
    onSettled,
    meta: { failureTitle: t('notCalculated', 'The pay run could not be calculated') },
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('pay_runs', id),
    onSuccess: () => showToast({ title: t('deleted', 'Pay run deleted') }),
    onSettled,
    meta: { failureTitle: t('notDeleted', 'The pay run could not be deleted') },
  })
  const setVariablePay = useMutation({
    mutationFn: async ({ runId, employeeId, bonusAmount, commissionAmount, hours }: VariablePay) => {
      // All three amounts are written together. Saving a bonus of 300 over one of 500 therefore
      // also replaces commission and hours, so callers must pass the values they want to keep.
      const row = {
        workspace_id: caller().workspaceId,
        pay_run_id: runId,
        employee_id: employeeId,
        bonus_amount: bonusAmount,
        commission_amount: commissionAmount,
        hours,
      }
      // One row per run and person: a second save meets the same pair and updates it.
      const sent = backendClient.from('pay_run_variable_pay').upsert(row, { onConflict: 'pay_run_id,employee_id' })
      requireChanged((await sent.select('id').throwOnError()).data)
    },
    // Payslips are not read again here, because this stores amounts without calculating the run.
    onSettled: () => refresh('pay_runs', 'pay_run_variable_pay'),
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  /** Pays approved hours in this run that were to be paid later. It is calculated with them at once. */
  const takeInHours = useMutation({
    mutationFn: async ({ runId, employeeIds }: { runId: string; employeeIds: string[] }) => {
      // The calls go one after another and the calculation waits for the last. If the third of
      // five fails, the first two stay taken in, the rest are not tried and nothing is calculated.
      // An empty list goes straight to the calculation.
      for (const p_employee_id of employeeIds) {
        // oxlint-disable-next-line no-await-in-loop -- each looks at the same run
        await backendClient.rpc('take_in_hours', { p_pay_run_id: runId, p_employee_id }).throwOnError()
      }
      await callFunction('calculate-pay-run', { payRunId: runId })
    },
    onSuccess: () => showToast({ title: t('calculated', 'Payroll calculated successfully') }),
    // Timesheets are read again as well, since taking in hours concerns them and not just the run.
    onSettled: () => refresh('pay_runs', 'payslips', 'timesheet_submissions'),
    meta: { failureTitle: t('notCalculated', 'The pay run could not be calculated') },
  })
  /** Whether a run makes up for what an earlier one has paid too little or too much. It is calculated with that at once. */
  const correct = useMutation({
    mutationFn: async ({ run, difference: { run_id, employee_id, amount }, wish }: Correction) => {
      // These three columns identify a correction. The delete matches on them and the upsert names
      // the same ones as its conflict target, so changing one means changing both.
      const place = { pay_run_id: run.id, corrected_run_id: run_id, employee_id }
      const table = backendClient.from('pay_run_corrections')
      if (wish === 'undo') await table.delete().match(place).throwOnError()
      else {
        const row = { ...place, workspace_id: caller().workspaceId, left_amount: wish === 'leave' ? amount : null }
        const sent = table.upsert(row, { onConflict: 'pay_run_id,corrected_run_id,employee_id' })
        requireChanged((await sent.select('id').throwOnError()).data)
      }
      // Must come after the write, because the calculation runs on the server and can only see
      // what is stored by then.
      await callFunction('calculate-pay-run', { payRunId: run.id })
    },
    onSettled,
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  return { create, move, calculate, remove, setVariablePay, takeInHours, correct }
}
