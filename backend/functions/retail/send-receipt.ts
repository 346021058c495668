/*
 * Mails a receipt that the page has already drawn as a PDF; nothing is rendered here. The sale is
 * looked up with the caller's rights, which yields both the permission and the words for the
 * letter: order numbers, venue and workspace. Only then is the hourly limit asked, and the mail
 * goes out through inNameOf, which supplies the sender that sendPaper needs.
 */
import * as v from 'valibot'
import { inNameOf, paperFile, sendPaper } from '~/backend/functions/finance/sending/sendPaper'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { fromSeller } from '~/packages/core/documents/buildInvoiceEmailMessage'
import { letterIn } from '~/packages/core/languages/letterIn'
import { mailable } from '~/backend/server/mail/mailable'

const body = v.object({
  saleId: v.pipe(v.string(), v.uuid()),
  to: v.pipe(v.string(), v.trim(), mailable()),
  /** In which it is drawn. */
  language: v.optional(v.pipe(v.string(), v.maxLength(10))),
  /** The receipt as the page has drawn it: a PDF file in Base64. */
  paper: v.pipe(v.string(), v.startsWith('JVBERi'), v.base64(), v.maxLength(14_000_000)),
})

/**
 * The number is text because a sale may span several orders: orders 12 and 13 are joined to "12,
 * 13", which then stands in the subject and in the file name.
 */
type Sale = { workspace_id: string; number: string; venue: string; entityId: string | null }

/**
 * The window is in milliseconds, 60 × 60,000 = 3,600,000, so each user has 60 receipts an hour.
 */
const mails = limiter(60, 60 * 60_000)

/** Mails the receipt of a sale to whoever bought, for those who sell there. */
export default edgeFunction(async (call) => {
  const { saleId, to, paper, language } = await readBody(call.request, body)
  // Orders that are neither completed nor refunded are left out, so a sale with no other orders
  // gives no row and ends in the 403 below.
  const [sale] = await call.asCaller((sql) =>
    sql.query<Sale>(
      `select v.workspace_id, v.name as venue, string_agg(o.order_number::text, ', ' order by o.order_number) as number,
         (select entity_id from business_locations where id = v.location_id) as "entityId"
       from epos_orders o join epos_venues v on v.id = o.venue_id
       where o.sale_id = $1 and o.status in ('completed', 'refunded') and v.workspace_id in (select my_workspaces('retail', 'contribute'))
       group by v.id`,
      [saleId],
    ),
  )
  if (!sale) throw new FunctionProblem(403, 'You may not send this receipt')
  // Asked after the sale is found, so a call refused with 403 does not count against the sender.
  if (!mails.take(String(call.userId)))
    throw new FunctionProblem(429, 'Too many receipts for now. Try again in an hour')
  const letter = letterIn(language)
  const { number, venue } = sale
  const { t } = letter
  await inNameOf(call, { cc: [], bcc: [], selfCopy: false }, (sql, { from }) =>
    sendPaper(sql, call.backend, {
      workspaceId: sale.workspace_id,
      to: [to],
      subject: fromSeller(t, t('letters:receipt.subject', 'Receipt {{number}}', { number }), venue),
      text: t('letters:receipt.text', 'Thank you for your purchase at {{venue}}. Your receipt is attached.', { venue }),
      file: {
        name: `${t('letters:receipt.subject', 'Receipt {{number}}', { number })}.pdf`,
        content: paperFile(paper),
      },
      letter,
      seller: venue,
      entityId: sale.entityId,
      departments: ['support', 'sales'],
      from,
    }),
  )
  return { to }
})
