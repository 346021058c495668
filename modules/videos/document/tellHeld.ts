import type { Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

const pause = 3000
let last = 0

/** Says something once, however often it is tried while something is dragged. */
function tellOnce(title: string, more?: string): void {
  const now = Date.now()
  if (now - last < pause) return
  last = now
  showToast({ kind: 'info', title, text: more })
}

/** What the template doesn't allow. */
export const tellHeld = ({ key, english }: Text): void =>
  tellOnce(translations.t('videos:held.title', 'The template doesn’t allow this'), translations.t(key, english))

export const tellLocked = (): void =>
  tellOnce(
    translations.t('videos:track.isLocked', 'This track is locked'),
    translations.t('videos:track.howToUnlock', 'Unlock it beside its name in the timeline'),
  )
