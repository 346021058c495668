import type { Sql } from '~/backend/server/database/database'
import type { Letter } from '~/packages/core/languages/letterIn'
import { readPublicFile } from '~/backend/server/readPublicFile'
import { payslipPdf, type PayingEntity, type PrintedPayslip } from '~/packages/core/payroll/payslipPdf'
import { periodName } from '~/packages/core/payroll/periodName'

type Stored = Omit<PrintedPayslip, 'period'> & { period_start: string | null; period_end: string | null }

const facts = `
  select to_jsonb(p) as slip, internal.payer(p.pay_run_id) as entity, internal.zone_of(p.workspace_id) as zone
  from payslips p where p.id = $1`

/** A payslip as the file that its person gets by mail, in their language. */
export async function printedPayslip(sql: Sql, id: string, { t, tag, language }: Letter) {
  const [found] = await sql.query<{ slip: Stored; entity: PayingEntity | null; zone: string }>(facts, [id])
  if (!found?.entity) return undefined
  const { slip, entity, zone } = found
  const locale = language === 'en' ? language : tag
  const period = periodName({ pay_period_start: slip.period_start, pay_period_end: slip.period_end }, locale)
  const words = { language: locale, t, zone }
  const content = await payslipPdf(entity, [{ ...slip, period }], words, readPublicFile)
  return { content, period, entity }
}
