/*
 * Answers the two addresses that a campaign mail calls. The mark in the mail parameter leads to
 * the recipient and the mail's HTML; without a link parameter a picture comes back, with one a
 * redirect to that link. Readings are noted on the way, for workspaces and for the platform's own
 * mails in separate places. An invalid mark notes nothing.
 */
import { readSender } from '~/backend/functions/marketing/letters/readSender'
import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { isReadByCustomer } from '~/backend/server/links/isReadByCustomer'
import { readMark } from '~/backend/server/links/marks'
import { plainAddress } from '~/backend/server/links/plainAddress'
import { linksOf } from '~/packages/core/marketing/campaignMail'
import { personalizeText } from '~/packages/core/marketing/personalizeText'
import { fillSenderText } from '~/packages/core/marketing/senderFields'

/** One transparent point. */
const point = Uint8Array.from(atob('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'), (sign) =>
  sign.charCodeAt(0),
)

type Found = {
  /** None for a mail of the platform itself. */
  workspace_id: string | null
  html_content: string
  started_by: string | null
  email: string
  full_name: string | null
}

/**
 * What the mails of campaigns call: the picture that tells of their opening, and their links. It leads on only to where the mail
 * itself does, so nobody can use it to lead people elsewhere.
 */
export default edgeFunction(async (call) => {
  const { searchParams } = new URL(call.request.url)
  const id = readMark(call.backend.secrets, 'campaign mail', searchParams.get('mail'))
  const place = searchParams.get('link')
  // An id may belong to either table of recipients, so both are searched. The null in the second
  // half marks a mail of the platform, and later decides where the reading is noted.
  const [found] = id
    ? await call.asService((sql) =>
        sql.query<Found>(
          `select r.workspace_id, r.email, r.full_name, c.html_content, c.started_by from hub_campaign_recipients r
           join hub_email_campaigns c on c.id = r.campaign_id where r.id = $1
           union all select null, r.email, r.full_name, c.html_content, null from platform_campaign_recipients r
           join platform_campaigns c on c.id = r.campaign_id where r.id = $1`,
          [id],
        ),
      )
    : []
  // Only the note depends on this check; the picture or the redirect follows either way.
  if (found && id && (await isReadByCustomer(call, { id, workspace_id: found.workspace_id }))) {
    const read = place === null ? 'opened' : 'clicked'
    await call.asService((sql) =>
      found.workspace_id
        ? sql.query('select internal.note_reading($1, $2)', [id, place !== null])
        : sql.query('select internal.note_platform_mail($1, $2)', [id, read]),
    )
  }
  // The picture is sent even for an unknown mark, so the mail shows no broken image. no-store
  // makes the next opening ask here again.
  if (place === null) {
    return new Response(point, { headers: { 'content-type': 'image/gif', 'cache-control': 'no-store' } })
  }
  // The parameter is a position counted from 0: link=2 means the third link in the stored HTML. A
  // number beyond the last, or a word, finds nothing and ends in 404.
  const href = found && linksOf(found.html_content)[Number(place)]
  if (!href) return new Response('This link no longer works', { status: 404 })
  // The link takes the place of the whole letter, as it is the only text to be filled in here.
  const letter = { workspace_id: found.workspace_id ?? '', subject: '', html_content: href }
  const sender = await call.asService((sql) => readSender(sql, call.backend.address, letter, found.started_by))
  // Placeholders in the link are filled with the sender's details first and the reader's after.
  // Values are escaped for an address, so the name Ann Lee becomes Ann%20Lee.
  const location = personalizeText(
    sender ? fillSenderText(href, sender, encodeURIComponent) : href,
    { name: found.full_name || found.email, email: found.email },
    encodeURIComponent,
  )
  return new Response(null, {
    status: 302,
    headers: { location: plainAddress(location), 'cache-control': 'no-store' },
  })
})
