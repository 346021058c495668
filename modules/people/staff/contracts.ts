import { sendAgreement } from '~/modules/legal/services/signing/sendAgreement'
import type { Employee } from '~/shared/people/employee'
import type { ContractTemplate } from '~/modules/people/services/hrRules'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'
import type { AnswerOf } from '~/packages/db/answerOf'

export const contractsQuery = (employeeId: string) =>
  backendQuery(['employee-contracts', employeeId], () =>
    backendClient
      .from('employee_contracts')
      .select()
      .eq('employee_id', employeeId)
      .order('created_at', { ascending: false }),
  )
export type Contract = AnswerOf<typeof contractsQuery>[number]

type Hired = Pick<Employee, 'employment_type' | 'entity_id'>

/** The template that fits somebody best: of their company and kind of work, else of one of both. */
export function fittingTemplate(
  templates: ContractTemplate[],
  { employment_type, entity_id }: Hired,
): ContractTemplate | undefined {
  const points = (one: ContractTemplate) =>
    (one.contract_type === employment_type ? 2 : 0) + (one.entity_id && one.entity_id === entity_id ? 1 : 0)
  return templates.filter((one) => points(one) >= 2).toSorted((a, b) => points(b) - points(a))[0]
}

/** What a contract says beside its text. */
export type ContractTerms = {
  startDate: string | null
  endDate: string | null
  noticePeriodDays: number | null
  governingLaw: string
}

/** The notice period of a template, in the days of a contract. */
export const noticeDaysOf = (template: ContractTemplate | undefined): number | null =>
  template?.notice_period_months ? Math.floor(template.notice_period_months * 30) : null

type Written = ContractTerms & { id: string; employeeId: string; template: ContractTemplate; title: string }

/** Writes a contract from its template. The same id writes the same one again. */
export async function writeContract(
  workspaceId: string,
  { id, employeeId, template, title, startDate, endDate, noticePeriodDays, governingLaw }: Written,
): Promise<Contract> {
  const wish = { action: 'populate-placeholders', workspaceId, employeeId, htmlContent: template.content }
  const customizations = {
    startDate: startDate ?? undefined,
    endDate: endDate ?? undefined,
    noticePeriodDays: noticePeriodDays ?? undefined,
    noticePeriodMonths: template.notice_period_months ?? undefined,
    governingLaw: governingLaw.trim() || undefined,
  }
  const html_content = await callFunction('hr-contract-ai', { ...wish, customizations }, 'populatedContent')
  const row = {
    id,
    workspace_id: workspaceId,
    employee_id: employeeId,
    template_id: template.id,
    contract_type: template.contract_type,
    title: title.trim(),
    start_date: startDate,
    end_date: endDate,
    notice_period_days: noticePeriodDays ?? noticeDaysOf(template),
    governing_law: governingLaw.trim() || null,
    html_content,
  }
  return (await backendClient.from('employee_contracts').upsert(row).select().single().throwOnError()).data
}

type Person = { legal_name: string; email: string | null }

/**
 * Sends a contract to be signed by the person and then by whoever sends it. One that was called back goes out in an envelope of
 * its own, `again`.
 */
export async function sendContract(
  contract: Contract,
  person: Person,
  sender: { name: string; email: string },
  again?: string,
): Promise<void> {
  if (!person.email)
    throw new Error(translations.t('staff:contract.noAddress', 'There is no email address in this record'))
  const { id, workspace_id, title: name, html_content: html, employee_id } = contract
  const signers = [{ name: person.legal_name, email: person.email }, ...(sender.email === person.email ? [] : [sender])]
  const envelope_id = (contract.envelope_id && again) || id
  await sendAgreement(workspace_id, { id: envelope_id, name, html, signers, metadata: { employee_id } })
  await backendClient.from('employee_contracts').update({ envelope_id, status: 'sent' }).eq('id', id).throwOnError()
}
