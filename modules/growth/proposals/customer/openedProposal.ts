import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'

/** What the customer's page knows of a proposal. */
export type OpenedProposal = {
  title: string
  status: 'sent' | 'opened' | 'signed' | 'declined'
  page_html: string | null
  currency: string
  items: { name?: string; description?: string; quantity?: number; unit_price?: number; amount?: number }[]
  subtotal: number | null
  discount_amount: number | null
  tax_amount: number | null
  tax_rate: number | null
  total: number | null
  valid_until: string | null
  workspace: WorkspaceSigns & { name: string }
  logo: string | null
  color: string | null
  seller: string
  email: string | null
  version: string | null
  answers: { kind: 'signed' | 'declined'; name: string | null; title: string | null; at: string }[]
  signer: { name: string; has_signed: boolean } | null
  is_for_signers: boolean
  identity_verified: boolean
  verified_email: string | null
  verification_token_id: string | null
}

export type Answered = { success?: boolean; email_masked?: string }

export const askProposal = <Answer>(access: LinkAccess, action: string, more: object = {}) =>
  callAsVisitor<Answer>('/functions/v1/public-proposal', { ...access, action, ...more })
