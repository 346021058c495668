import { colon } from '~/packages/core/languages/colon'
import { comma } from '~/packages/core/languages/comma'
import { translations } from '~/packages/core/translations'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { FilmExport } from './exportFilm'

type Found = Pick<FilmExport, 'unreadable' | 'empty' | 'samples' | 'still'>

/** What a file would lack, in a few words each: clips that can't be read, places and texts that nobody has filled in, and GIFs that no longer move. */
export function missingIn({ unreadable, empty, samples, still }: Found) {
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
    {
      title:
        samples.length === 1
          ? t('videos:export.oneSample', 'One text is still sample text')
          : t('videos:export.samples', '{{count}} texts are still sample text', { count: samples.length }),
      names: samples,
    },
    {
      title:
        still.length === 1
          ? t('videos:export.oneStill', 'One GIF won’t move in the exported video')
          : t('videos:export.still', '{{count}} GIFs won’t move in the exported video', { count: still.length }),
      names: still,
    },
  ].filter((part) => part.names.length > 0)
}

/** The button that goes on all the same. Sample texts are in the file. */
export const goOnLabel = ({ unreadable, empty }: Found): string =>
  unreadable.length + empty.length === 0
    ? translations.t('videos:export.anyway', 'Export anyway')
    : translations.t('videos:export.without', 'Export without them')

/** Whether a film shall be written without what is missing. */
export async function askAboutMissing(prepared: FilmExport): Promise<boolean> {
  const [first, ...others] = missingIn(prepared)
  if (!first) return true
  const isWanted = await askToConfirm({
    title: first.title,
    text: [
      first.names.join(comma()),
      ...others.map(({ title, names }) => `${title}${colon()}${names.join(comma())}`),
    ].join('. '),
    action: goOnLabel(prepared),
    danger: false,
  })
  if (!isWanted) await prepared.drop()
  return isWanted
}
