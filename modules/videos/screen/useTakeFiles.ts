import { isProjectFile } from '~/modules/videos/imports/isProjectFile'
import { addClips, addOver, clipOfMedia } from '~/modules/videos/model/addCommands'
import { fillShape, replaceMedia } from '~/modules/videos/model/mediaCommands'
import { type FilmMedia, findClip } from '~/modules/videos/model/film'
import { slideAt } from '~/modules/videos/model/slides'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import { useFilmEditor } from './filmEditor'
import { useTrackNames } from './useTrackNames'

/** Where something was dropped: at a time of a track, or into a shape. */
export type TimelinePlace = { at?: number; trackId?: string; shapeId?: string; clipId?: string }

/** Puts files that are here already on the timeline. */
export function usePlaceMedia() {
  const { content, player, run } = useFilmEditor()
  const names = useTrackNames()
  return (media: FilmMedia[], { shapeId, clipId, ...place }: TimelinePlace = {}) => {
    const slot = findClip(content.get(), clipId)
    const seen = media.filter(({ type }) => type !== 'audio')
    if (slot?.isSlot && seen.length > 0) return run(replaceMedia(content.get(), slot.id, seen))
    const filled = shapeId && media[0] ? fillShape(content.get(), shapeId, media[0]) : null
    const film = content.get()
    const now = player.time.get()
    if (filled || !film.slides)
      return run(filled ?? addClips(film, media.map(clipOfMedia), { ...place, names, media, now }))
    // Each one lies over what is on the slide already.
    const start = slideAt(film, place.at ?? now)?.start ?? 0
    const sounds = media.filter(({ type }) => type === 'audio')
    const pictures = media.filter(({ type }) => type !== 'audio')
    const first = addClips(film, sounds.map(clipOfMedia), { names, media, now })
    const all = pictures.reduce(
      (change, one) => ({
        ...change,
        film: { ...change.film, ...addOver({ ...film, ...change.film }, clipOfMedia(one), start, names).film },
      }),
      first,
    )
    return run(all)
  }
}

/** Takes files in and lines them up, and says which of them are no part of a film. */
export function useTakeFiles() {
  const { t } = useTranslation('videos')
  const { files, isReadOnly, bringing } = useFilmEditor()
  const placeMedia = usePlaceMedia()
  return async (dropped: File[], place?: TimelinePlace) => {
    if (isReadOnly || dropped.length === 0) return
    const project = dropped.find(isProjectFile)
    if (project) return bringing.set(project)
    const taken = await Promise.all(dropped.map(files.take))
    const refused = dropped.filter((_, index) => !taken[index])
    if (refused.length > 0)
      showToast({
        kind: 'error',
        title: t('notTaken', '{{name}} is not a video, image or sound', { name: refused[0]?.name ?? '' }),
      })
    const media = taken.filter((one): one is FilmMedia => one !== undefined)
    if (media.length > 0) placeMedia(media, place)
  }
}
