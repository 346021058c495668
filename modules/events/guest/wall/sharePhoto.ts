import { eventAddress } from '~/modules/events/services/eventAddress'
import type { EventPhoto } from '~/packages/core/events/socialEvents'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

type SharedPhoto = Pick<EventPhoto, 'id' | 'url' | 'caption' | 'author_name'>

/** Hands a photo on as the device does that, else by its link. */
export async function shareEventPhoto(photo: SharedPhoto, event: { code: string } | undefined): Promise<void> {
  const url = event ? `${eventAddress(event.code)}#photo-${photo.id}` : photo.url
  const author = photo.author_name || translations.t('social:aGuest', 'A guest')
  const shared = {
    title: photo.caption || translations.t('social:sharedTitle', 'Check out this photo!'),
    text: translations.t('social:sharedText', 'Photo by {{author}} on Zorvex', { author }),
    url,
  }
  try {
    if (typeof navigator.share === 'function') return await navigator.share(shared)
  } catch (error) {
    if (error instanceof DOMException && error.name === 'AbortError') return
  }
  await navigator.clipboard.writeText(url)
  showToast({ title: translations.t('social:i18n.linkCopiedToClipboard', 'Link copied to clipboard!') })
}
