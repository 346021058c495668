/*
 * Fetches a file, stores it among the media of the film and returns the stored entry, or throws
 * when that fails. Callers pass what was thrown to tellNotPlaced, which logs it and shows a
 * message.
 */
import type { MediaFiles } from '~/modules/videos/media/mediaFiles'
import type { FilmMedia } from '~/modules/videos/model/film'
import { translations } from '~/packages/core/translations'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { showToast } from '~/shared/ui/showToast'

/** The film keeps a copy, whatever becomes of the file. */
export async function takeCopy(files: MediaFiles, url: string, name: string): Promise<FilmMedia> {
  const answer = await fetch(resolveMediaSrc(url))
  // An answer that is not ok gives false, which skips the storing below.
  const file = answer.ok && (await answer.blob())
  const media = file && (await files.take(new File([file], name, { type: file.type })))
  // The name passed in wins over the one on the stored entry.
  if (media) return { ...media, name }
  // Reached both by a refused answer and when take returns nothing.
  throw new Error(`${name} could not be read`)
}

export function tellNotPlaced(error: unknown): void {
  console.warn('[videos] A file of the brand could not be placed:', error)
  showToast({ kind: 'error', title: translations.t('videos:notPlaced', 'The file could not be added') })
}
