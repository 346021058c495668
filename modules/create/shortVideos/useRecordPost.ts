import { useToday } from '~/shared/ui/useToday'
import { asContentType, type ContentSuggestion } from './posts'
import { usePostInView } from './usePostInView'
import { useScriptWriting } from './useScriptWriting'

/** Leads to the recorder. A post without a script gets one first. */
export function useRecordPost() {
  const writing = useScriptWriting()
  const { record } = usePostInView()
  const scheduledDate = useToday()
  return {
    isWriting: writing.isPending,
    start(post: ContentSuggestion) {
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
