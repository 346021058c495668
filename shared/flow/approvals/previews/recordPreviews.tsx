import { BookOpen, Building2, ClipboardList, Handshake, LifeBuoy, ReceiptText, UserRound } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { JsonObject } from '~/packages/db/jsonObject'
import { firstFact } from '~/shared/flow/approvals/approvals'
import { amountOf } from './amountOf'
import { LinkedPreviewCard } from './LinkedPreviewCard'
import type { PreviewProps } from './picturePreviews'

export function CrmApprovalPreview({ context, href }: PreviewProps) {
  const { t, i18n } = useTranslation('essentials')
  const [kind, title] =
    (['contact_name', 'company_name', 'deal_title'] as const)
      .map((key) => [key, firstFact(context, [key])] as const)
      .find(([, name]) => name) ?? []
  const name = title ?? firstFact(context, ['title'])
  if (!name) return null
  const kinds = {
    contact_name: t('approvals.contact', 'Contact'),
    company_name: t('approvals.company', 'Company'),
    deal_title: t('approvals.deal', 'Deal'),
  }
  const currency = firstFact(context, ['deal_currency', 'currency'])
  const stage = firstFact(context, ['deal_stage'])
  const stageName = stage && stage.charAt(0).toUpperCase() + stage.slice(1)
  return (
    <LinkedPreviewCard
      icon={kind === 'contact_name' ? UserRound : kind === 'company_name' ? Building2 : Handshake}
      title={name}
      subtitle={kind && kinds[kind]}
      href={href}
      meta={[
        { label: t('approvals.amount', 'Amount'), value: amountOf(context.deal_amount, currency, i18n.language) },
        {
          label: t('approvals.stage', 'Stage'),
          value: stage && t(`crm:stage.${stage.toLowerCase()}`, { defaultValue: stageName }),
        },
      ]}
    />
  )
}

export function TicketApprovalPreview({ context, href }: PreviewProps) {
  const { t } = useTranslation('essentials')
  const title = firstFact(context, ['ticket_subject', 'title'])
  if (!title) return null
  return (
    <LinkedPreviewCard
      icon={LifeBuoy}
      title={title}
      subtitle={firstFact(context, ['ticket_number']) ?? t('approvals.ticket', 'Ticket')}
      href={href}
      meta={[{ label: t('approvals.customer', 'Customer'), value: customerIn(context) }]}
    />
  )
}

export function EmployeeApprovalPreview({ context, href }: PreviewProps) {
  const { t } = useTranslation('essentials')
  const title = firstFact(context, ['employee_name', 'title'])
  if (!title) return null
  return (
    <LinkedPreviewCard
      icon={UserRound}
      title={title}
      subtitle={firstFact(context, ['job_title']) ?? t('approvals.employee', 'Employee')}
      href={href}
      meta={[{ label: t('approvals.about', 'About'), value: firstFact(context, ['reference_label']) }]}
    />
  )
}

export function FinanceApprovalPreview({ context, href }: PreviewProps) {
  const { t, i18n } = useTranslation('essentials')
  const title = firstFact(context, ['reference_label', 'title', 'file_name'])
  if (!title) return null
  const amount = amountOf(context.amount, firstFact(context, ['currency']), i18n.language)
  return (
    <LinkedPreviewCard
      icon={ReceiptText}
      title={title}
      subtitle={customerIn(context)}
      href={href}
      meta={[{ label: t('approvals.amount', 'Amount'), value: amount }]}
    />
  )
}

export function KnowledgeApprovalPreview({ context, href }: PreviewProps) {
  const { t } = useTranslation('essentials')
  const title = firstFact(context, ['page_title', 'file_name', 'title'])
  if (!title) return null
  return <LinkedPreviewCard icon={BookOpen} title={title} subtitle={t('approvals.document', 'Document')} href={href} />
}

export function OperationsApprovalPreview({ context, href }: PreviewProps) {
  const title = firstFact(context, ['reference_label', 'title', 'file_name', 'project_name'])
  if (!title) return null
  return <LinkedPreviewCard icon={ClipboardList} title={title} subtitle={customerIn(context)} href={href} />
}

const customerIn = (context: JsonObject) => firstFact(context, ['company_name', 'contact_name'])

const anyName = [
  'file_name',
  'asset_name',
  'project_name',
  'task_title',
  'contact_name',
  'deal_title',
  'campaign_name',
  'reference_label',
  'proposal_title',
  'ticket_subject',
  'page_title',
  'employee_name',
]

type GenericProps = PreviewProps & { kind: string; message: string | null }

export function GenericApprovalPreview({ context, href, kind, message }: GenericProps) {
  const name = firstFact(context, anyName)
  if (!name && !message) return null
  return <LinkedPreviewCard icon={ClipboardList} title={name ?? kind} subtitle={name && kind} href={href} />
}
