import { buildVCard } from '~/packages/core/contactCards/buildVCard'
import { translations } from '~/packages/core/translations'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { showToast } from '~/shared/ui/showToast'
import type { DigitalCard } from './digitalCard'

/** Saves the card as a file that phones and mail programs add to their contacts. */
export async function downloadCardVCard(card: DigitalCard): Promise<void> {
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
  if (!text) return
  const file = await saveBlobToDevice(new Blob([text], { type: 'text/vcard' }), `${name.replaceAll(/\s+/g, '-')}.vcf`)
  if (file.native) return
  showToast({ title: translations.t('ui-settings:digitalCard.toast.contactDownloaded', 'Contact file downloaded') })
}
