import { clipsOf, type VideoProject } from '~/modules/videos/model/film'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'

/** What new texts say until somebody writes in them. */
export const sampleWords = {
  title: text('videos:text.titleWords', 'Your title'),
  subtitle: text('videos:text.subtitleWords', 'Your subtitle'),
  line: text('videos:text.textWords', 'Your text'),
}

/** The texts that a film shows and that nobody has written yet. */
export function sampleTexts({ tracks }: Pick<VideoProject, 'tracks'>): string[] {
  const samples = Object.values(sampleWords).flatMap(({ key, english }) => [english, translations.t(key, english)])
  const seen = clipsOf({ tracks: tracks.filter(({ visible }) => visible) })
  return seen.flatMap(({ type, text: words = '' }) => (type === 'text' && samples.includes(words.trim()) ? words : []))
}
