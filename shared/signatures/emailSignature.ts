import { callLink } from '~/shared/ui/contactLinks'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { mailAddressOf } from '~/packages/core/mail/fillSignature'
import { translations } from '~/packages/core/translations'

type Words = {
  /** Own words in place of the lines below. */
  signature?: string | null
  display_name?: string | null
  job_title?: string | null
  company?: string | null
  address?: string | null
  phone?: string | null
  email?: string | null
  website?: string | null
  meeting_link?: string | null
  linkedin_url?: string | null
}

const inherited = 'color:inherit;text-decoration:none'

const link = (address: string, words: string, style: string) => {
  const target = mailAddressOf(address)
  return target ? `<a href="${escapeMarkup(target)}" style="${style}">${escapeMarkup(words)}</a>` : ''
}
const phoneLink = (phone: string) => link(callLink(phone), phone, inherited)

/** The signature that a person has without making one: what the profile says, a line for each. */
export function buildEmailSignatureHtml(words: Words, linkColor = '#007bff'): string {
  const { signature, display_name, job_title, company, address, phone, email, website, meeting_link, linkedin_url } =
    words
  const meeting = meeting_link
    ? link(
        meeting_link,
        translations.t('common:i18n.bookAMeeting', 'Book a Meeting'),
        `color:${linkColor};text-decoration:none`,
      )
    : ''
  if (signature) {
    const [before = '', ...after] = phone ? signature.split(phone) : [signature]
    const text =
      phone && after.length > 0
        ? escapeMarkup(before) + phoneLink(phone) + escapeMarkup(after.join(phone))
        : escapeMarkup(signature)
    return text.replace(/\r?\n/g, '<br>') + (meeting && `<br>${meeting}`)
  }
  const grey = (text: string) => `<span style="color:#666">${escapeMarkup(text)}</span>`
  const lines = [
    display_name && `<strong>${escapeMarkup(display_name)}</strong>`,
    job_title && grey(job_title),
    company && grey(company),
    address && grey(address),
    phone && phoneLink(phone),
    email && link(`mailto:${email}`, email, inherited),
    website && link(website, website.replace(/^https?:\/\//i, ''), inherited),
    meeting,
    linkedin_url && link(linkedin_url, 'LinkedIn', 'color:#0077b5;text-decoration:none'),
  ]
  return lines.filter(Boolean).join('<br>')
}
