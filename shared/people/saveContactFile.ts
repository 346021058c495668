import { buildVCard } from '~/packages/core/contactCards/buildVCard'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'

type Card = Record<
  'display_name' | 'company' | 'job_title' | 'email' | 'phone' | 'website' | 'linkedin_url',
  string | null
>

/** Saves a card as a file that phones and mail programs add to their contacts. Answers how, or nothing if the card is empty. */
export async function saveContactFile(card: Card) {
  const name = card.display_name?.trim() ?? ''
  const [, first = name, last = ''] = /^(.*\S)\s+(\S+)$/.exec(name) ?? []
  const text = buildVCard({
    firstName: first,
    lastName: last,
    organization: card.company,
    jobTitle: card.job_title,
    email: card.email,
    phone: card.phone,
    website: card.website,
    linkedin: card.linkedin_url,
  })
  if (!text) return undefined
  return saveBlobToDevice(new Blob([text], { type: 'text/vcard' }), `${name.replaceAll(/\s+/g, '-')}.vcf`)
}
