/*
 * Turns a built-in template and the media found for it into a film with two tracks, one of videos
 * and one of words. A single pass over the clips fills both; startTime carries the end of one clip
 * to the start of the next and finally becomes the length of the film. Media are matched to clips
 * by index.
 */
import { clipOfMedia, textClip } from '~/modules/videos/model/addCommands'
import { emptyFilm, newTrack, type VideoClip, type VideoProject, wholePicture } from '~/modules/videos/model/film'
import { translations } from '~/packages/core/translations'
import { type BuiltInVideoTemplate, lightFilms } from './builtInVideoTemplates'

/** What is seen in one place of a template, with its length in ms. */
export type ResolvedClipMedia = { src: string; thumbnail: string; durationMs: number }

const blending = 600
const blend = { transitions: { out: { type: 'dissolve' as const, duration: blending, easing: 'linear' as const } } }

/** The film of a built-in template: each place shows its medium for as long as it is meant to, with words over it. */
export function buildTemplateFilm(template: BuiltInVideoTemplate, media: ResolvedClipMedia[]): VideoProject {
  const { t } = translations
  const name = t(template.name.key, template.name.english)
  const { width, height } = template.resolution
  const films = newTrack([], 'video', t('videos:track.films', 'Videos'))
  const texts = newTrack([films], 'text', t('videos:track.text', 'Text'))
  let startTime = 0
  const [seen, said]: [VideoClip[], VideoClip[]] = [[], []]
  for (const [index, { duration }] of template.clips.entries()) {
    // A place without a medium still gets a clip of its planned length.
    const { src = '', durationMs = duration } = media[index] ?? {}
    const clip = clipOfMedia({ storageKey: src, type: 'video', name: `${name} ${index + 1}`, duration: durationMs })
    // A 5000 ms place with an 8000 ms medium shows 5000 and trims 3000 from the end. A medium of
    // 3000 shortens the clip, and those after it start earlier.
    const length = Math.min(duration, durationMs)
    const isLast = index === template.clips.length - 1
    const shown = { startTime, duration: length, trimEnd: Math.max(0, durationMs - length), isSlot: true }
    seen.push({ ...clip, ...shown, ...(!isLast && blend), fitMode: 'cover', muted: true, trackId: films.id })
    const words = template.words[index]
    if (words) {
      const shown = t(words.key, words.english)
      // Only the drawn films can match here, so other media get white words with a shadow.
      const isLight = lightFilms.has(src)
      // The shorter side sets the size, so 1920 by 1080 and 1080 by 1920 both give 98.
      const look = {
        fontSize: Math.round(Math.min(width, height) / 11),
        fontWeight: '700',
        color: isLight ? '#1f2a44' : '#ffffff',
      }
      const place = { ...wholePicture, x: 8, y: 73, width: 84, height: 20 }
      const motion = {
        entranceType: 'fade' as const,
        entranceDuration: 400,
        exitType: 'fade' as const,
        exitDuration: 300,
      }
      const title = textClip(shown, shown, look)
      const over = { transform: place, autoSize: false, wordWrap: true, hasShadow: !isLight, animation: motion }
      // Words come 300 ms after their clip and leave 300 ms before its end: over a clip from 0 to
      // 5000 they run from 300 to 4700.
      said.push({ ...title, ...over, startTime: startTime + 300, duration: length - 600, trackId: texts.id })
    }
    startTime += length
  }
  return {
    ...emptyFilm(crypto.randomUUID(), name, width, height),
    duration: startTime,
    tracks: [
      { ...films, clips: seen },
      { ...texts, clips: said },
    ],
  }
}
