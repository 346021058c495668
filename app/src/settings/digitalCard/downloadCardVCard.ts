import { translations } from '~/packages/core/translations'
import { saveContactFile } from '~/shared/people/saveContactFile'
import { showToast } from '~/shared/ui/showToast'
import type { DigitalCard } from './digitalCard'

/** Gives the person their own card as a contact file. */
export async function downloadCardVCard(card: DigitalCard): Promise<void> {
  const file = await saveContactFile(card)
  if (!file || file.native) return
  showToast({ title: translations.t('ui-settings:digitalCard.toast.contactDownloaded', 'Contact file downloaded') })
}
