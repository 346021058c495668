import { useMutation, useQueryClient } from '@tanstack/react-query'
import { type PayRun, type Payslip, payslipsQuery, readLines } from '~/modules/people/payroll/payrollData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PayingEntity } from '~/packages/core/payroll/payslipPdf'
import { periodName } from '~/packages/core/payroll/periodName'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { addressOf } from '~/shared/companies/companies'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'

type Slip = Pick<
  Payslip,
  | 'id'
  | 'employee_name'
  | 'currency'
  | 'pay_day'
  | 'period_start'
  | 'period_end'
  | 'company_name'
  | 'earnings'
  | 'taxes'
  | 'deductions'
  | 'gross_pay'
  | 'net_pay'
  | 'tax_table'
  | 'registration_number'
  | 'year_gross'
  | 'year_tax'
  | 'year_net'
  | 'file_path'
>

/** Whoever was paid sees nothing else of the company. */
async function ownPayer({ id, company_name }: Slip): Promise<PayingEntity> {
  const { data } = await backendClient.rpc('my_payer', { p_payslip_id: id }).throwOnError()
  const { legalName, jurisdiction, taxId, address } = jsonObject(data)
  return {
    entityName: company_name ?? '',
    legalName: jsonText(legalName),
    jurisdiction: jsonText(jurisdiction),
    taxId: jsonText(taxId),
    address: addressOf({ address: address ?? null }),
  }
}

async function payingEntity(run: PayRun): Promise<PayingEntity> {
  const found = backendClient.from('equity_entities').select('entity_name, legal_name, jurisdiction, tax_id, address')
  const { data } = await found
    .eq('id', run.company?.id ?? '')
    .single()
    .throwOnError()
  const { entity_name: entityName, legal_name: legalName, jurisdiction, tax_id: taxId } = data
  return { entityName, legalName, jurisdiction, taxId, address: addressOf(data) }
}

/** Payslips as files. What draws them is fetched with the first one. */
export function usePayslipFiles() {
  const { t, i18n } = useTranslation('payroll')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const write = async (entity: PayingEntity, slips: Slip[], name: string) => {
    const { payslipPdf } = await import('~/packages/core/payroll/payslipPdf')
    const printed = slips.map((slip) => ({
      ...slip,
      period: periodName({ pay_period_start: slip.period_start, pay_period_end: slip.period_end }, i18n.language),
      earnings: readLines(slip.earnings),
      taxes: readLines(slip.taxes),
      deductions: readLines(slip.deductions),
    }))
    const words = { language: i18n.language, t }
    await saveBlobToDevice(await payslipPdf(entity, printed, words), `${name}.pdf`)
  }
  const meta = { failureTitle: t('pdfFailed', 'The payslips could not be written') }
  const one = useMutation({
    mutationFn: async ({ slip, run }: { slip: Slip; run?: PayRun }) => {
      const name = `${slip.employee_name} ${slip.pay_day ?? ''}`.trim()
      if (run) return write(await payingEntity(run), [slip], name)
      if (!slip.file_path) return write(await ownPayer(slip), [slip], name)
      // Its person gets it just as it was sent.
      const { data, error } = await backendClient.storage.from('payslips').download(slip.file_path)
      if (error) throw error
      return saveBlobToDevice(data, `${name}.pdf`)
    },
    meta,
  })
  const all = useMutation({
    mutationFn: async (run: PayRun) => {
      const slips = await queryClient.fetchQuery(payslipsQuery(workspaceId, run.id))
      await write(await payingEntity(run), slips, `payslips-${run.payment_date ?? ''}`)
    },
    meta,
  })
  return { one, all }
}
