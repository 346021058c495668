import type { Database } from '~/packages/db/database.types'
import { text, type Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'

export type ContentSuggestion = Database['public']['Tables']['glinto_content_suggestions']['Row']

/** An idea of the day that nobody has planned or filmed, whatever was changed of its words. It can be skipped for another one. */
export const isStillIdea = ({ is_proposal, proposed_on, status, ...post }: ContentSuggestion) =>
  is_proposal ||
  (proposed_on !== null && !post.scheduled_date && !post.record_by_date && !post.cloud_video_url && status !== 'shared')

export type ContentType = 'video' | 'carousel' | 'static'
export const contentTypes: { value: ContentType; label: Text }[] = [
  { value: 'video', label: text('glinto:type.video', 'Video') },
  { value: 'carousel', label: text('glinto:type.carousel', 'Carousel') },
  { value: 'static', label: text('glinto:type.static', 'Image') },
]
export const asContentType = (value: string | null | undefined): ContentType =>
  contentTypes.find((type) => type.value === value)?.value ?? 'video'

/** Where an idea came from, as its badge and its dot in the month say. */
export const sources: Record<string, { label: Text; tone: Tone }> = {
  ai: { label: text('glinto:source.ai', 'Idea of the day'), tone: 'purple' },
  local: { label: text('glinto:source.local', 'Local'), tone: 'teal' },
  trending: { label: text('glinto:source.trending', 'Trending'), tone: 'orange' },
  holiday: { label: text('glinto:source.holiday', 'Holiday'), tone: 'pink' },
  user: { label: text('glinto:source.user', 'Your idea'), tone: 'blue' },
}
export const sourceOf = (value: string) => sources[value] ?? sources.ai!

type ScriptPart = { words: string; isCue: boolean }

/** A script for reading: its paragraphs, in which cues such as "[Smile]" stand apart. */
export function scriptParts(script: string): ScriptPart[] {
  return readableScript(script)
    .split(/(\[[^\]\n]*\])/)
    .filter(Boolean)
    .map((words) => ({ words, isCue: /^\[[^\]\n]*\]$/.test(words) }))
}

/** Some scripts are stored as a list of paragraphs, and some with their line ends written out. */
export function readableScript(script: string): string {
  let whole = script
  if (script.trimStart().startsWith('[')) {
    try {
      const read: unknown = JSON.parse(script)
      if (Array.isArray(read)) whole = read.join('\n\n')
    } catch {
      // It begins with a cue.
    }
  }
  return whole.replaceAll(String.raw`\n`, '\n')
}

type Filmed = Pick<ContentSuggestion, 'content_type' | 'cloud_video_url'>
type Own = Filmed & Pick<ContentSuggestion, 'script_content' | 'record_by_date' | 'scheduled_date'>

/** One without a film: a video, if there is any. */
function unfilmed<Post extends Filmed>(posts: Post[]): Post | undefined {
  const open = posts.filter(({ cloud_video_url }) => cloud_video_url === null)
  const videos = open.filter(({ content_type }) => asContentType(content_type) === 'video')
  const suitable = videos.length > 0 ? videos : open
  return suitable[Math.floor(Math.random() * suitable.length)]
}

/**
 * For whoever has not said what to record: their own video for today, else the one whose script they worked on last. Who has none
 * gets an idea of the day. `own` begins with what was changed last.
 */
export function postToRecord<Post extends Own>(own: Post[], ideas: Post[], today: string): Post | undefined {
  const videos = own.filter((post) => post.cloud_video_url === null && asContentType(post.content_type) === 'video')
  return (
    videos.find((post) => post.record_by_date === today || post.scheduled_date === today) ??
    videos.find((post) => post.script_content) ??
    unfilmed(ideas) ??
    unfilmed(own)
  )
}

/** What the AI is asked to make of an idea. */
export const ideaText = (headline: string, notes: string): string => {
  const [title, more] = [headline.trim(), notes.trim()]
  return title && more ? `${title}\n\nNotes: ${more}` : title || more
}
