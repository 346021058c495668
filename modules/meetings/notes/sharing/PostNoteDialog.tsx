import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { ChannelSelect } from '~/modules/chat/services/ChannelSelect'
import { latestNotesQuery } from '~/modules/meetings/notes/recordingsData'
import { useRecordingTitle } from '~/modules/meetings/notes/useRecordingTitle'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { failureText } from '~/shared/notices/showFailure'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'

type Props = {
  /** Without one the person chooses among their latest. */
  recordingId?: string
  /** Others post its summary, and let nobody in. */
  isOwn?: boolean
  onClose: () => void
}

/** Posts what a recording says in a few words to a conversation, whose people may then open it. */
export function PostNoteDialog({ recordingId, isOwn = true, onClose }: Props) {
  const { t } = useTranslation('notes')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const titleOf = useRecordingTitle()
  const { data: notes = [] } = useQuery(latestNotesQuery(workspaceId, useUserId(), 50))
  const [chosen, setChosen] = useState(recordingId ?? null)
  const [channelId, setChannelId] = useState<string | null>(null)
  const [opens, setOpens] = useState(true)
  const [isTried, setTried] = useState(false)
  const post = useMutation({
    mutationFn: (asked: { transcription_id: string; channel_id: string }) =>
      callFunction('notetaker-post-note', { ...asked, opens: isOwn && opens }),
    onSuccess: (_answer, { channel_id }) => {
      onClose()
      showToast({
        title: t('post.done', 'Posted to the conversation'),
        action: { label: t('post.open', 'Open'), onClick: () => void navigate(`/chat/${channel_id}`) },
      })
    },
    meta: { tellsFailure: true },
  })
  const send = () => {
    setTried(true)
    if (chosen && channelId) post.mutate({ transcription_id: chosen, channel_id: channelId })
  }
  return (
    <Dialog
      size="sm"
      title={t('post.title', 'Post a note')}
      text={t('post.text', 'The summary is posted there, with a link to the recording.')}
      onClose={onClose}
      action={{ label: t('post.action', 'Post note'), onClick: send, loading: post.isPending }}
    >
      <div className="grid gap-4">
        {!recordingId && (
          <Select
            label={t('recording', 'Recording')}
            value={chosen}
            onChange={setChosen}
            options={notes.map((note) => ({ value: note.id, label: titleOf(note) }))}
            problem={isTried && !chosen ? t('post.noteless', 'Choose a recording') : undefined}
          />
        )}
        <ChannelSelect
          label={t('conversation', 'Conversation')}
          value={channelId}
          onChange={setChannelId}
          problem={isTried && !channelId ? t('channelless', 'Choose a conversation') : undefined}
        />
        {isOwn && (
          <Checkbox
            label={t('post.opens', 'Everybody there can open the recording')}
            value={opens}
            onChange={setOpens}
          />
        )}
        {post.isError && <Problem>{failureText(post.error)}</Problem>}
      </div>
    </Dialog>
  )
}
