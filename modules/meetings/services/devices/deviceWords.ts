import type { Translate } from '~/packages/core/translations'

/** How to allow the microphone and the camera on this device. */
export function howToAllow(t: Translate, agent = navigator.userAgent): string {
  if (/iPad|iPhone|iPod/.test(agent))
    return t('meeting:allowOnApple', 'Go to Settings > Safari > Microphone & Camera to allow access.')
  if (/Android/.test(agent))
    return t('meeting:allowOnAndroid', 'Tap the lock icon in the address bar and allow access.')
  return t('meeting:allowInBrowser', 'Please allow microphone and camera access in your browser settings.')
}
