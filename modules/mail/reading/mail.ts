import type { Database } from '~/packages/db/database.types'

type Listed = Database['public']['Functions']['list_mail']['Returns'][number]

export type Address = { email: string; name?: string }

/** A line of a list: a conversation by its newest message there, or a message that a search has found. */
export type MailRow = Omit<
  Listed,
  | 'thread_id'
  | 'custom_folder_id'
  | 'from_name'
  | 'from_address'
  | 'to_addresses'
  | 'body_preview'
  | 'scheduled_at'
  | 'snoozed_until'
  | 'delivery_status'
  | 'failure_reason'
  | 'ai_priority'
  | 'ai_category'
> & {
  thread_id: string | null
  custom_folder_id: string | null
  from_name: string | null
  from_address: string | null
  to_addresses: Address[]
  body_preview: string | null
  scheduled_at: string | null
  snoozed_until: string | null
  delivery_status: string | null
  failure_reason: string | null
  ai_priority: string | null
  ai_category: string | null
}

export const systemFolders = [
  'inbox',
  'reply',
  'starred',
  'snoozed',
  'drafts',
  'sent',
  'scheduled',
  'failed',
  'archive',
  'spam',
  'trash',
] as const
export type SystemFolder = (typeof systemFolders)[number]

/** Lists that gather by themselves. */
export const gatheredViews = ['priority', 'ai-important', 'ai-newsletters', 'ai-receipts', 'triage'] as const
export type GatheredView = (typeof gatheredViews)[number]
const isGathered = (view: string): view is GatheredView => gatheredViews.some((one) => one === view)

const newsletterWords =
  /newsletter|digest|update|nyhetsbrev|nyhedsbrev|nieuwsbrief|uutiskirje|boletín|bülten|bản tin|buletin|рассылк|билтен|ニュースレター|メルマガ|뉴스레터|จดหมายข่าว|ניוזלטר|نشرة/
const receiptWords =
  /receipt|invoice|payment|order|kvittering|faktura|betaling|ordre|bestilling|kvitto|betalning|beställning|rechnung|quittung|zahlung|bestellung|facture|reçu|paiement|factura|recibo|fatura|pagamento|encomenda|fattura|ricevuta|ordine|factuur|bestelling|lasku|kuitti|tilaus|paragon|płatnoś|zamówieni|objednáv|narudžb|plaćanj|platb|naročil|τιμολόγι|απόδειξη|πληρωμή|παραγγελία|счет|счёт|оплат|заказ|рачун|плаћањ|fatur|ödeme|sipariş|hóa đơn|thanh toán|đơn hàng|kuitansi|pembayaran|pesanan|resit|請求|領収|注文|支払|发票|收据|订单|付款|영수증|청구|주문|결제|ใบเสร็จ|คำสั่งซื้อ|ชำระเงิน|חשבונית|קבלה|תשלום|הזמנה|فاتورة|إيصال|रसीद|भुगतान|ऑर्डर|রসিদ|পেমেন্ট|অর্ডার|(^| )(commande|pago|pedido|račun|чек)( |$)/

function isGatheredIn(row: MailRow, view: GatheredView): boolean {
  const { ai_priority, ai_category, folder, is_starred, is_outbound } = row
  const isInInbox = folder === 'inbox' && !row.custom_folder_id && !row.snoozed_until
  const heading = `${row.subject} ${row.from_name ?? ''} ${row.from_address ?? ''}`.toLowerCase()
  const rules: Record<GatheredView, () => boolean> = {
    priority: () => isKept(row) && ai_priority === 'high',
    'ai-important': () => isInInbox && (is_starred || ai_priority === 'high'),
    'ai-newsletters': () =>
      isKept(row) && !is_outbound && (ai_category === 'newsletter' || newsletterWords.test(heading)),
    'ai-receipts': () => isKept(row) && receiptWords.test(heading),
    triage: () => isInInbox && ai_priority !== 'low' && !/newsletter|notification|spam/.test(ai_category ?? ''),
  }
  return rules[view]()
}

/** What people change in messages. A new place takes them out of their former one. */
export type MailChanges = {
  folder?: string
  custom_folder_id?: string | null
  snoozed_until?: string | null
  is_read?: boolean
  is_starred?: boolean
  is_flagged?: boolean
  add_label?: string
  remove_label?: string
}

/** A row as the database will have it after the change, for the moment until it answers. */
export function changedRow(row: MailRow, changes: MailChanges): MailRow {
  const { folder, custom_folder_id, snoozed_until, add_label, remove_label, ...marks } = changes
  const isMoved = folder !== undefined || custom_folder_id !== undefined
  const next = { ...row, ...marks }
  if (isMoved) {
    next.custom_folder_id = custom_folder_id ?? null
    next.folder = folder ?? (isKept(row) ? row.folder : 'inbox')
    if (row.is_draft && next.folder !== 'trash') next.folder = 'drafts'
    else if (row.is_outbound && next.folder === 'inbox')
      next.folder = row.delivery_status === 'failed' ? 'failed' : 'sent'
  }
  if (isMoved || snoozed_until !== undefined) next.snoozed_until = snoozed_until ?? null
  if (add_label) next.labels = [...new Set([...row.labels, add_label])]
  if (remove_label) next.labels = row.labels.filter((label) => label !== remove_label)
  return next
}

export const isKept = ({ folder }: { folder: string }): boolean => folder !== 'trash' && folder !== 'spam'

/** Whether a row stands in a list: a system folder, "other", one that gathers, the id of an own folder, or "label-" with a name. */
export function isInView(row: MailRow, view: string): boolean {
  if (isGathered(view)) return isGatheredIn(row, view)
  if (view === 'inbox' || view === 'other') {
    const isHere = row.folder === 'inbox' && !row.custom_folder_id && !row.snoozed_until
    return isHere && row.focused === (view === 'inbox')
  }
  if (view === 'reply') return row.folder === 'inbox' && !row.snoozed_until
  if (view === 'starred') return isKept(row) && row.is_starred
  if (view === 'snoozed') return row.snoozed_until !== null
  if (view.startsWith('label-')) return isKept(row) && row.labels.includes(view.slice('label-'.length))
  if (view.length === 36) return row.custom_folder_id === view
  return row.folder === view && !row.custom_folder_id
}

/** The numbers beside the lists: of what is unread, or where that says nothing, of all there is. */
export type MailCounts = Record<string, number>
const countsAll = new Set(['snoozed', 'drafts', 'scheduled', 'failed'])

/** How the numbers change with rows that become others. Who waits for an answer only the database knows. */
export function changedCounts(counts: MailCounts, changes: { before: MailRow; after: MailRow }[]): MailCounts {
  const counted = (row: MailRow, view: string) => isInView(row, view) && (countsAll.has(view) || !row.is_read)
  return Object.fromEntries(
    Object.entries(counts).map(([view, count]) => {
      if (view === 'reply') return [view, count]
      const added = changes.filter(({ after }) => counted(after, view)).length
      const gone = changes.filter(({ before }) => counted(before, view)).length
      return [view, Math.max(0, count + added - gone)]
    }),
  )
}

/** The mailbox that an address names: by id, as "support" the first that customers write to, or by its own address. */
export function linkedMailbox<Mailbox extends { id: string; email_address: string; mailbox_type: string | null }>(
  link: string | null,
  mailboxes: Mailbox[],
): Mailbox | undefined {
  if (!link) return undefined
  const isForCustomers = ({ mailbox_type, email_address }: Mailbox) =>
    mailbox_type === 'shared' && /^(support|help|hello|contact)@/i.test(email_address)
  return (
    mailboxes.find(({ id }) => id === link) ??
    (link === 'support' ? mailboxes.find(isForCustomers) : undefined) ??
    mailboxes.find(({ email_address }) => email_address.toLowerCase() === link.toLowerCase())
  )
}

export type CleanupChip = {
  key: string
  kind: 'newsletter' | 'notification' | 'low_priority'
  emailIds: string[]
  /** The kind of mail, and its age, for a rule that clears the same by itself. */
  ruleCategory: string | null
  ruleMinutes: number
}

const chipKinds = ['newsletter', 'notification', 'low_priority'] as const
const fewest = 3
const day = 1440

/** What can be cleared in one go, the most first. */
export function buildCleanupChips(rows: MailRow[]): CleanupChip[] {
  const kindOf = ({ ai_category, ai_priority }: MailRow) =>
    chipKinds.find((kind) => kind === ai_category) ??
    (ai_priority === 'low' && ai_category !== 'spam' ? 'low_priority' : undefined)
  return chipKinds
    .map((kind) => ({
      key: kind,
      kind,
      emailIds: rows.filter((row) => kindOf(row) === kind).map(({ id }) => id),
      ruleCategory: kind === 'low_priority' ? null : kind,
      ruleMinutes: kind === 'notification' ? 30 : day,
    }))
    .filter(({ emailIds }) => emailIds.length >= fewest)
    .toSorted((a, b) => b.emailIds.length - a.emailIds.length)
}
