import type { PaperIssuer, SalesPaper } from '~/modules/finance/services/salesPaper'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import type { Json } from '~/packages/db/database.types'
import type { WorkspaceFont } from '~/shared/fonts/fontLoading'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'

export type OpenedKind = 'invoice' | 'credit_note'

/** What the customer's page knows of an invoice, or of a credit for one. */
export type OpenedInvoice = {
  status: string
  amount_due: number | null
  /** The day, where the company is. Since the customer got it first. */
  corrected_on: string | null
  /** By card. */
  can_pay: boolean
  workspace: WorkspaceSigns & { name: string }
  /** Its own typefaces. */
  fonts: WorkspaceFont[]
  paper: Omit<SalesPaper, 'type'> & { type: OpenedKind }
  seller:
    | ({ is_primary: boolean | null; entity_name: string; legal_name: string | null; email: string | null } & Record<
        'registration_number' | 'tax_id' | 'phone' | 'website' | 'logo_url' | 'brand_kit_id',
        string | null
      > & { address: Json; metadata: Json })
    | null
  branding: Json
  details: Json
  /** Where questions go, if the seller names no address. */
  email: string | null
  /** Where it can be paid. */
  bank: PaperIssuer['bank']
  style: Json
  /** By which it is drawn, where the company has one of its own. */
  template: { html: string; style: string | null } | null
}

export const askInvoice = <Answer>(
  access: LinkAccess,
  action: 'view' | 'seen' | 'pay' | 'ask',
  kind: OpenedKind = 'invoice',
) => callAsVisitor<Answer>('/functions/v1/public-invoice', { ...access, action, kind })
