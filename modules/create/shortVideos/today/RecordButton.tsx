import { useQueryClient } from '@tanstack/react-query'
import { Video } from 'lucide-react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { postToRecord } from '~/modules/create/shortVideos/posts'
import { fetchOwnPosts, todaysPostsQuery } from '~/modules/create/shortVideos/postsData'
import { useRecordPost } from '~/modules/create/shortVideos/useRecordPost'
import { Button } from '~/shared/ui/Button'
import { useToday } from '~/shared/ui/useToday'

/** For whoever wants to film something and has chosen nothing yet. */
export function RecordButton({ onNone }: { onNone: () => void }) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const [userId, day] = [useUserId(), useToday()]
  const { start, isWriting } = useRecordPost()
  const record = async () => {
    const [own, ideas] = await Promise.all([
      fetchOwnPosts(userId),
      queryClient.ensureQueryData(todaysPostsQuery(userId, day)),
    ])
    const post = postToRecord(own, ideas, day)
    if (post) await start(post)
    else onNone()
  }
  return (
    <Button icon={Video} loading={isWriting} onClick={record}>
      {t('recorder.record', 'Record')}
    </Button>
  )
}
