import { languageWritten } from '~/packages/core/languages/languageWritten'
import type { Letter } from '~/packages/core/languages/letterIn'
import { textOf } from '~/packages/core/markup/textOf'
import type { Database } from '~/packages/db/database.types'
import type { LegalEntity } from '~/shared/companies/companies'
import { text } from '~/packages/core/text'
import { CircleCheck, CircleX, Clock, MailX, PencilLine, Send } from 'lucide-react'
import type { States } from '~/shared/records/states'
import { paperDataOf, paperOf, type PaperGrant } from '~/modules/legal/equity/papers/paperForm'
import type { EquityDocumentTemplate } from '~/modules/legal/equity/papers/papersData'
import { fillPaper, usualPaper } from '~/modules/legal/equity/papers/usualPapers'

export type GrantAgreement = Database['public']['Tables']['equity_grant_signings']['Row']

type AgreementState = 'draft' | 'sent' | 'failed' | 'signed' | 'declined' | 'holder_signed'
export const agreementStates: States<AgreementState> = {
  draft: { label: text('equity:agreement.draft', 'Not sent yet'), icon: PencilLine, tone: 'neutral' },
  sent: { label: text('common:status.sent', 'Sent'), icon: Send, tone: 'blue' },
  failed: { label: text('equity:agreement.failed', 'Not delivered'), icon: MailX, tone: 'red' },
  holder_signed: { label: text('equity:agreement.waits', 'Waiting for the company'), icon: Clock, tone: 'blue' },
  signed: { label: text('equity:agreement.signed', 'Signed'), icon: CircleCheck, tone: 'green' },
  declined: { label: text('equity:agreement.declined', 'Declined'), icon: CircleX, tone: 'red' },
}

/** How far it is. The company signs after the holder. */
export const agreementState = ({
  status,
  holder_signed_at,
}: Pick<GrantAgreement, 'status' | 'holder_signed_at'>): AgreementState | undefined =>
  status === 'sent' && holder_signed_at
    ? 'holder_signed'
    : Object.hasOwn(agreementStates, status)
      ? (status as AgreementState)
      : undefined

/** It waits for the holder, or would if a server had taken its mail. */
export const isOut = ({ status }: Pick<GrantAgreement, 'status'>): boolean => status === 'sent' || status === 'failed'

export const agreementType = 'esop_grant_agreement'

/** The company's own words for agreements: those for the law of a grant, else those for any law. Where a language is chosen, only those in it. */
export function ownAgreement(
  company: LegalEntity,
  templates: EquityDocumentTemplate[],
  language?: string,
): string | undefined {
  const law = paperOf(company).jurisdiction.trim().toLowerCase()
  const lawOf = ({ jurisdiction }: EquityDocumentTemplate) => jurisdiction?.trim().toLowerCase() || undefined
  const own = templates.filter(
    ({ document_type, html_content }) =>
      document_type === agreementType && (!language || languageWritten(textOf(html_content)) === language),
  )
  return (own.find((one) => lawOf(one) === law) ?? own.find((one) => !lawOf(one)))?.html_content
}

/** The agreement of a grant: in the company's own words, or in the usual ones. */
export function agreementOf(company: LegalEntity, grant: PaperGrant, own: string | undefined, letter: Letter): string {
  const { grantData, ...terms } = paperDataOf(company, paperOf(company, grant))
  return fillPaper(own ?? usualPaper(agreementType, letter), grantData, terms, letter)
}
