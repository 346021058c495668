import { uploadDocumentImage } from '~/shared/files/uploadDocumentImage'
import { translations } from '~/packages/core/translations'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { showToast } from '~/shared/ui/showToast'

const isLasting = (address: string) => /\/storage\/v1\/object\/public\/document-images\//.test(address)

/** A picture under an address that everybody may open, for as long as the page lives. */
export async function lastingPicture(address: string, name: string, workspaceId: string): Promise<string> {
  if (isLasting(address) || address.startsWith('data:image/')) return address
  const answer = await fetch(resolveMediaSrc(address))
  if (!answer.ok) throw new Error(`${name}: ${answer.status}`)
  const picture = await answer.blob()
  return uploadDocumentImage(new File([picture], name, { type: picture.type }), workspaceId)
}

/** The name of a picture as its description; "IMG_205" from a camera is none, so that checks ask for words. */
export const pictureWords = (name: string): string => (/^\S*\d\S*$/.test(name.trim()) ? '' : name)

export function tellNotAdded(error: unknown): void {
  console.warn('A picture could not be placed:', error)
  showToast({ kind: 'error', title: translations.t('editor:i18n.failedToAddImage', 'Failed to add image') })
}
