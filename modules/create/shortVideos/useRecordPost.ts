import { keptRecordings } from '~/shared/recording/keptRecordings'
import { useToday } from '~/shared/ui/useToday'
import { filmId } from './film/deviceFilms'
import { asContentType, type ContentSuggestion } from './posts'
import { usePostInView } from './usePostInView'
import { useScriptWriting } from './useScriptWriting'

/** Leads to the recorder. A post without a script gets one first. */
export function useRecordPost() {
  const writing = useScriptWriting()
  const { record, showFilm } = usePostInView()
  const scheduledDate = useToday()
  return {
    isWriting: writing.isPending,
    async start(post: ContentSuggestion): Promise<void> {
      // Its film may still be on the way to the storage, and another one would take its place.
      if (await keptRecordings.has(filmId(post.id)).catch(() => false)) return showFilm(post.id)
      if (post.script_content) return record(post.id)
      writing.mutate({
        eventType: 'trending',
        eventTitle: post.headline,
        eventDescription: post.why_it_matters ?? '',
        contentType: asContentType(post.content_type),
        scheduledDate,
        post,
        isForRecorder: true,
      })
    },
  }
}
