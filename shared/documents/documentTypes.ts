import { text, type Text } from '~/packages/core/text'

export type DocumentType =
  | 'proposal'
  | 'quote'
  | 'invoice'
  | 'credit_note'
  | 'receipt'
  | 'estimate'
  | 'purchase_order'
  | 'order_form'
  | 'contract'
  | 'nda'
  | 'agreement'
  | 'presentation'
  | 'letter'

export type DocumentCategory = 'sales' | 'financial' | 'legal' | 'presentation' | 'internal'

/** Every kind of business document, in the order in which people see them. */
export const documentTypes: Record<DocumentType, { label: Text; category: DocumentCategory }> = {
  proposal: { label: text('sales:documentTypes.proposal', 'Proposal'), category: 'sales' },
  quote: { label: text('sales:documentTypes.quote', 'Quote'), category: 'sales' },
  invoice: { label: text('sales:documentTypes.invoice', 'Invoice'), category: 'financial' },
  credit_note: { label: text('sales:documentTypes.creditNote', 'Credit Note'), category: 'financial' },
  receipt: { label: text('sales:documentTypes.receipt', 'Receipt'), category: 'financial' },
  estimate: { label: text('sales:documentTypes.estimate', 'Estimate'), category: 'sales' },
  purchase_order: { label: text('sales:documentTypes.purchaseOrder', 'Purchase Order'), category: 'financial' },
  order_form: { label: text('sales:documentTypes.orderForm', 'Order Form'), category: 'sales' },
  contract: { label: text('sales:documentTypes.contract', 'Contract'), category: 'legal' },
  nda: { label: text('sales:documentTypes.nda', 'NDA'), category: 'legal' },
  agreement: { label: text('sales:documentTypes.agreement', 'Agreement'), category: 'legal' },
  presentation: { label: text('sales:documentTypes.presentation', 'Presentation'), category: 'presentation' },
  letter: { label: text('sales:documentTypes.letter', 'Letter'), category: 'internal' },
}

export const documentTypeKeys = Object.keys(documentTypes) as DocumentType[]

export const isDocumentType = (key: string | null | undefined): key is DocumentType =>
  typeof key === 'string' && Object.hasOwn(documentTypes, key)

/** The types of which new papers begin with a default template, with the setting that holds its id. */
export const defaultTemplateKeys = {
  proposal: 'default_proposal_template_id',
  quote: 'default_quote_template_id',
  invoice: 'default_invoice_template_id',
  credit_note: 'default_credit_note_template_id',
  receipt: 'default_receipt_template_id',
  purchase_order: 'default_purchase_order_template_id',
} satisfies Partial<Record<DocumentType, string>>

/** Built-in templates name their type in one column, those of members in another. */
export const resolveDocumentType = (row: {
  document_type?: string | null
  template_type?: string | null
}): string | undefined => row.document_type || row.template_type || undefined
