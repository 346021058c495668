import type { Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

const pause = 3000
let last = 0

/** Says once what the template doesn't allow, however often it is tried while something is dragged. */
export function tellHeld({ key, english }: Text): void {
  const now = Date.now()
  if (now - last < pause) return
  last = now
  showToast({
    kind: 'info',
    title: translations.t('videos:held.title', 'The template doesn’t allow this'),
    text: translations.t(key, english),
  })
}
