import type { Campaign, CampaignFields } from '~/modules/marketing/campaigns/campaignsData'
import { hasContent, htmlOf, isDesigned, type MailBody } from './mailBody'

export type Chosen = { id: string; name: string; email: string; status: string | null }

/** What is filled into the composer. */
export type Composed = MailBody & {
  /** The newsletter that it was made of, as long as nothing else takes its place. */
  design_id: string | null
  subject: string
  from_name: string
  /** Null until one is chosen, which the database does for new ones, and empty for an address of the platform. */
  from_email: string | null
  reply_to: string
  /** "people", "everyone", or a list or segment by its id: "list:…". */
  to: string
  people: Chosen[]
}

export const emptyMail: Composed = {
  subject: '',
  body: '',
  bodyFormat: 'text',
  jsonContent: null,
  design_id: null,
  from_name: '',
  from_email: null,
  reply_to: '',
  to: 'people',
  people: [],
}

export const isEmpty = ({ subject, body }: Composed): boolean => !subject.trim() && !hasContent(body)

/** A campaign's people by what is chosen. */
function audienceOf({ to, people }: Composed) {
  const [kind = '', id = null] = to.split(':')
  return {
    audience: kind,
    list_id: kind === 'list' ? id : null,
    segment_id: kind === 'segment' ? id : null,
    contact_ids: kind === 'people' ? people.map((one) => one.id) : [],
  }
}

export const fieldsOf = (mail: Composed): Omit<CampaignFields, 'name' | 'workspace_id'> => ({
  subject: mail.subject.trim() || null,
  message: mail.bodyFormat === 'text' ? mail.body : null,
  html_content: hasContent(mail.body) ? htmlOf(mail) : null,
  json_content: mail.jsonContent,
  // What took the place of a design has nothing to do with it any more, nor with its words for programs without HTML.
  ...(!(isDesigned(mail) && mail.design_id) && { design_id: null, plain_text: null }),
  from_name: mail.from_name.trim() || null,
  from_email: mail.from_email,
  reply_to: mail.reply_to.trim() || null,
  ...audienceOf(mail),
})

export const composedOf = (campaign: Campaign, people: Chosen[]): Composed => ({
  subject: campaign.subject ?? '',
  body: campaign.message ?? campaign.html_content ?? '',
  bodyFormat: campaign.message === null && campaign.html_content ? 'html' : 'text',
  jsonContent: campaign.json_content,
  design_id: campaign.design_id,
  from_name: campaign.from_name ?? '',
  from_email: campaign.from_email ?? '',
  reply_to: campaign.reply_to ?? '',
  to: campaign.list_id
    ? `list:${campaign.list_id}`
    : campaign.segment_id
      ? `segment:${campaign.segment_id}`
      : campaign.audience === 'everyone'
        ? 'everyone'
        : 'people',
  people,
})
