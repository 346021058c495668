import { mailHost } from '~/backend/functions/mail/domains/records'
import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { linkSecret } from '~/backend/server/links/linkSecret'
import { markOf } from '~/backend/server/links/marks'
import { fullAddress } from '~/backend/server/mail/fullAddress'
import { withAddresses } from '~/backend/server/mail/plainPart'
import type { Message } from '~/backend/server/outbox/sendMessage'
import { drawCampaignMail, drawCampaignText, postalAddressOf } from '~/packages/core/marketing/campaignMail'
import { languageOf } from '~/packages/core/marketing/designedMail'
import { personalizeText } from '~/packages/core/marketing/personalizeText'
import { buildSenderMergeFields, fillSenderText, type SenderFields } from '~/packages/core/marketing/senderFields'
import { replaceTags } from '~/packages/core/markup/replaceMarkup'
import { isEmail } from '~/packages/core/people/isEmail'
import { textOf } from '~/packages/core/markup/textOf'

export type Campaign = {
  id: string
  workspace_id: string
  subject: string
  html_content: string
  plain_text?: string | null
  from_name: string | null
  from_email: string | null
  reply_to: string | null
  personalization_enabled: boolean
  company: string
  details: { [field: string]: unknown } | null
  /** Who sends it: they get the answers where the company names no address. */
  started_by?: string | null
  /** The person who sends it, where the mail names them. */
  sender?: SenderFields
}

/** Ends a query for what a letter needs. */
export const campaignColumns = `c.id, c.workspace_id, c.subject, c.html_content, c.plain_text, c.from_name, c.from_email, c.reply_to, c.personalization_enabled,
  w.name as company, w.settings -> 'company_details' as details`

type Reader = {
  email: string
  full_name: string | null
  /** By which they say what they want. Mails of the platform bring the end of that address along. */
  consent_id?: string
  preferences?: string
  /** A test has none, and counts nothing. */
  recipient_id?: string
  /** By which an answer finds the one who got it: the id of a recipient or of a run, and of a mail of that sequence. */
  letter_id?: string
}

/** What a mail says to a program that shows no HTML. */
const plainText = (html: string) =>
  textOf(withAddresses(html).replace(/\s+/g, ' '), (tag) =>
    /^<(br|\/?div|\/p|\/h\d|\/li|\/tr)\b/i.test(tag) ? '\n' : '',
  )

/** Where answers go to a mail that comes from no mailbox: where customers reach the company anyway. */
async function reachedAt(sql: Sql, { workspace_id, from_email, started_by }: Campaign): Promise<string | undefined> {
  if (!workspace_id || from_email) return undefined
  const [found] = await sql.query<{ email: string | null }>(
    `select internal.reached_at($1, '{marketing,sales,support}', $2) as email`,
    [workspace_id, started_by ?? null],
  )
  return found?.email && isEmail(found.email) ? found.email : undefined
}

/** The mail of a campaign for one person, with the ways to leave that each of them has. */
export async function campaignLetter(
  sql: Sql,
  { address, secrets }: Pick<Backend, 'address' | 'secrets'>,
  campaign: Campaign,
  { email, full_name, consent_id = '', preferences, recipient_id, letter_id = recipient_id }: Reader,
): Promise<Message> {
  const secret = preferences ?? (await linkSecret(sql, secrets, { kind: 'preferences', id: consent_id }))
  const language = languageOf(campaign.html_content)
  const person = campaign.personalization_enabled ? { name: full_name, email, language } : null
  const { sender = buildSenderMergeFields() } = campaign
  const around = {
    sender,
    postalAddress: postalAddressOf(campaign.details, campaign.company, language),
    preferences: `${address}/p/preferences/${secret}`,
  }
  const seen =
    recipient_id && `${address}/functions/v1/campaign-mail?mail=${markOf(secrets, 'campaign mail', recipient_id)}`
  // Pictures that are stored here stand without our address until they leave.
  const content = replaceTags(campaign.html_content, (tag) =>
    /^<img\b/i.test(tag) ? tag.replace(/\bsrc=(["'])\/(?!\/)/i, `src=$1${address}/`) : tag,
  )
  const written = fillSenderText(campaign.subject, sender)
  const subject = person ? personalizeText(written, person) : written
  const html = drawCampaignMail(content, person, {
    ...around,
    title: subject,
    ...(seen && { linkTo: (place) => `${seen}&link=${place}`, pixel: seen }),
  })
  const name = campaign.from_name || campaign.company
  const answersTo = campaign.reply_to || (await reachedAt(sql, campaign))
  return {
    kind: 'mail',
    to: email,
    workspace_id: campaign.workspace_id,
    company: name,
    subject,
    html,
    // Addresses stay readable there.
    text: campaign.plain_text
      ? drawCampaignText(campaign.plain_text, person, around)
      : plainText(drawCampaignMail(campaign.html_content, person, around)),
    headers: {
      ...(campaign.from_email && { from: fullAddress(name, campaign.from_email) }),
      to: email,
      ...(letter_id && {
        'message-id': `<letter.${letter_id}@${campaign.from_email?.split('@')[1] ?? mailHost(address)}>`,
      }),
      ...(answersTo && { 'reply-to': answersTo }),
      'list-unsubscribe': `<${address}/functions/v1/email-preference-center?token=${secret}>`,
    },
  }
}
