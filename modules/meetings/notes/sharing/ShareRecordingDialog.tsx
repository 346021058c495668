import { Hash } from 'lucide-react'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProfile } from '~/packages/core/people/useProfile'
import { ShareDialog } from '~/shared/sharing/ShareDialog'
import { Button } from '~/shared/ui/Button'
import { RecordingLinks } from './RecordingLinks'
import { useRecordingShares } from './useRecordingShares'

type Props = { recordingId: string; title: string; isOfMeeting: boolean; onClose: () => void; onPost: () => void }

/** Shares a recording with people, and by links. */
export function ShareRecordingDialog({ recordingId, title, isOfMeeting, onClose, onPost }: Props) {
  const { t } = useTranslation('notes')
  const { profile } = useProfile(useAuthUser().user?.id)
  const { grants, busyId, give, remove } = useRecordingShares(recordingId)
  return (
    <ShareDialog
      title={t('share.title', 'Share “{{title}}”', { title })}
      onClose={onClose}
      owner={profile ? { name: profile.display_name ?? '', avatarUrl: profile.avatar_url } : undefined}
      roles={['viewer']}
      grants={grants}
      busyId={busyId}
      onGrant={give}
      onChangeRole={() => undefined}
      onRemove={remove}
      below={() => (
        <div className="grid justify-items-start gap-4 border-t pt-4">
          {isOfMeeting && (
            <p className="text-sm text-muted-foreground">
              {t('share.heard', 'Colleagues who were in the meeting can open it, too.')}
            </p>
          )}
          <Button icon={Hash} onClick={onPost}>
            {t('post.offer', 'Post to a conversation')}
          </Button>
        </div>
      )}
      tabs={[
        { value: 'link', label: t('share.linkTab', 'Link'), content: <RecordingLinks recordingId={recordingId} /> },
      ]}
    />
  )
}
