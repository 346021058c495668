import { Ban, CircleCheck, CircleX, Eye, FileText, Hourglass, PencilLine, Send } from 'lucide-react'
import { signingAddress } from '~/modules/knowledge/services/signingAddress'
import type { SignableField } from '~/packages/core/knowledge/signableDocument'
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

export const templateAddress = (id: string) => `${signingAddress}/templates/${id}`
export const requestAddress = (id: string) => `${signingAddress}/requests/${id}`

/** A text with named places, made from a page. */
export type SignableTemplate = {
  id: string
  workspace_id: string
  name: string
  description: string | null
  html_content: string
  placeholders: SignableField[]
  category: string | null
  require_verification: boolean
  default_expiry_days: number
  source_page_id: string | null
  is_active: boolean
  created_at: string
}

type SignableStatus = 'draft' | 'sent' | 'viewed' | 'signed' | 'declined' | 'expired' | 'cancelled'

export const signableStates: States<SignableStatus> = {
  draft: { label: text('signables:state.draft', 'Draft'), icon: PencilLine, tone: 'neutral' },
  sent: { label: text('signables:state.sent', 'Sent'), icon: Send, tone: 'blue' },
  viewed: { label: text('signables:state.viewed', 'Viewed'), icon: Eye, tone: 'purple' },
  signed: { label: text('signables:state.signed', 'Signed'), icon: CircleCheck, tone: 'green' },
  declined: { label: text('signables:state.declined', 'Declined'), icon: CircleX, tone: 'red' },
  expired: { label: text('signables:state.expired', 'Expired'), icon: Hourglass, tone: 'amber' },
  cancelled: { label: text('signables:state.cancelled', 'Recalled'), icon: Ban, tone: 'neutral' },
}

export const signableState = (stored: string): SignableStatus | undefined =>
  (Object.keys(signableStates) as SignableStatus[]).find((state) => state === stored)

/** Whether the recipient can still answer. */
export const isPending = ({ status }: { status: string }) => status === 'sent' || status === 'viewed'

export const templateCategories = {
  general: text('signables:category.general', 'General'),
  agreement: text('signables:category.agreement', 'Agreement'),
  consent: text('signables:category.consent', 'Consent'),
  policy: text('signables:category.policy', 'Rules and policy'),
} as const

/** What the list shows: documents, all or those in some states, or the templates behind them. */
const signingViews = ['all', 'pending', 'signed', 'declined', 'expired', 'templates', 'active'] as const
export type SigningView = (typeof signingViews)[number]
export const signingView = (view: string): SigningView => signingViews.find((one) => one === view) ?? 'all'
export const showsTemplates = (view: SigningView) => view === 'templates' || view === 'active'

export const signingList: RecordList = {
  id: 'signables',
  name: text('nav:pagesToSign', 'Pages to sign'),
  href: signingAddress,
  recordsHref: `${signingAddress}/requests`,
  sort: '-created_at',
  filters: [],
  views: [...signingViews],
}

/** The sign of the whole. */
export const SignableIcon = FileText
