import { isForeignPicture, shownPicture } from '~/packages/core/files/shownPicture'
import { translations } from '~/packages/core/translations'
import { closeToast, showToast } from './showToast'

/** Hands on files that were chosen or dropped where `accept` asks for pictures, in forms that every browser shows. */
export function takeShown(files: File[], accept: string, onFiles: (files: File[]) => void): void {
  if (!accept.includes('image/*') || !files.some(isForeignPicture)) return onFiles(files)
  const id = 'converting-pictures'
  const title = translations.t('common:convertingPictures', 'Preparing the images…')
  // A photo of a phone takes a few seconds.
  showToast({ id, kind: 'info', title, duration: 60_000 })
  // One that can't be read goes on as it is: whoever takes it says so.
  const shown = files.map(
    async (file) => (isForeignPicture(file) && (await shownPicture(file).catch(() => undefined))) || file,
  )
  void Promise.all(shown)
    .then(onFiles)
    .finally(() => closeToast(id))
}
