import { comma } from '~/packages/core/languages/comma'
import { translations } from '~/packages/core/translations'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { FilmExport } from './exportFilm'

/** What a file would lack, in a few words each: clips that can't be read, and places that nobody has filled. */
export function missingIn({ unreadable, empty }: Pick<FilmExport, 'unreadable' | 'empty'>) {
  const { t } = translations
  const names = [...new Set(unreadable.map(({ name, text }) => name || text || ''))]
  return [
    {
      title:
        unreadable.length === 1
          ? t('videos:export.oneUnreadable', 'One clip can’t be read')
          : t('videos:export.unreadable', '{{count}} clips can’t be read', { count: unreadable.length }),
      names,
    },
    {
      title:
        empty.length === 1
          ? t('videos:export.oneEmpty', 'One placeholder is still empty')
          : t('videos:export.empties', '{{count}} placeholders are still empty', { count: empty.length }),
      names: empty,
    },
  ].filter((part) => part.names.length > 0)
}

/** Whether a film shall be written without what is missing. */
export async function askAboutMissing(prepared: FilmExport): Promise<boolean> {
  const [first, ...others] = missingIn(prepared)
  if (!first) return true
  const isWanted = await askToConfirm({
    title: first.title,
    text: [first.names.join(comma()), ...others.map(({ title, names }) => `${title}: ${names.join(comma())}`)].join(
      '. ',
    ),
    action: translations.t('videos:export.without', 'Export without them'),
    danger: false,
  })
  if (!isWanted) await prepared.drop()
  return isWanted
}
