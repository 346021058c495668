import { translations } from '~/packages/core/translations'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { FilmExport } from './exportFilm'

/** Whether a film shall be written without the clips that can't be read. */
export async function askAboutUnreadable({ unreadable, drop }: FilmExport): Promise<boolean> {
  if (unreadable.length === 0) return true
  const { t } = translations
  const isWanted = await askToConfirm({
    title:
      unreadable.length === 1
        ? t('videos:export.oneUnreadable', 'One clip can’t be read')
        : t('videos:export.unreadable', '{{count}} clips can’t be read', { count: unreadable.length }),
    text: [...new Set(unreadable.map(({ name }) => name))].join(', '),
    action: t('videos:export.without', 'Export without them'),
    danger: false,
  })
  if (!isWanted) await drop()
  return isWanted
}
