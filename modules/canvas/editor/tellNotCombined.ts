import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** Why shapes were left as they are. */
export function tellNotCombined(areShapes: boolean, isEmpty = false): void {
  const title = !areShapes
    ? translations.t(
        'editor:combine.onlyShapes',
        'Only shapes and lines can be combined. Leave out texts, images and groups',
      )
    : isEmpty
      ? translations.t('editor:combine.empty', 'These shapes don’t overlap, so nothing would be left')
      : translations.t('editor:combine.failed', 'These shapes can’t be combined')
  showToast({ kind: 'info', title })
}
