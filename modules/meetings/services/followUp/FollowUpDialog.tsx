import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Suspense, useState } from 'react'
import { useNavigate } from 'react-router'
import { ChannelSelect } from '~/modules/chat/services/ChannelSelect'
import type { MeetingListItem } from '~/modules/meetings/services/list/meetingList'
import { useMeetingAttendees } from '~/modules/meetings/services/list/meetingListData'
import { useMeetingNotes } from '~/modules/meetings/services/words/meetingNotes'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { errorMessageOf } from '~/packages/db/backendError'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { postFollowUpMessage, saveMeetingNotesPage, writeNotes } from './followUps'

type Props = { meeting: Pick<MeetingListItem, 'meetingId' | 'title' | 'meetingCode'>; onClose: () => void }

/** After a meeting: notes for the wiki, and a word to a conversation. Either of them, or both. */
export function FollowUpDialog({ meeting, onClose }: Props) {
  const { t } = useTranslation('meeting')
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const navigate = useNavigate()
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const mayWrite = useModuleAccess().canAccess('knowledge', 'contribute')
  const people = useWorkspacePeople()
  const { data: attendees = [] } = useMeetingAttendees(meeting.meetingId)
  const taken = useMeetingNotes()
  const [pageId] = useState(() => crypto.randomUUID())
  const [notes, setNotes] = useState(() => {
    const headings = {
      decisions: t('meetingAI.decisions', 'Decisions'),
      actions: t('meetingAI.actionItems', 'Action items'),
    }
    return taken.code === meeting.meetingCode ? writeNotes(taken.items, headings) : ''
  })
  const [title, setTitle] = useState('')
  const [readers, setReaders] = useState<'all' | 'restricted'>('all')
  const [channelId, setChannelId] = useState<string | null>(null)
  const [text, setText] = useState('')
  const wantsMessage = Boolean(channelId || text.trim())
  const save = useMutation({
    mutationFn: async () => {
      // What is missing is said before anything is written.
      if (wantsMessage && !channelId) throw new Error(t('followUp.noChannel', 'Pick a channel first'))
      if (wantsMessage && !text.trim()) throw new Error(t('followUp.noText', 'Write a message first'))
      const wantsPage = mayWrite && notes.trim() !== ''
      if (!wantsPage && !wantsMessage) throw new Error(t('followUp.noNotes', 'Add notes content first'))
      const page = { id: pageId, workspaceId, meeting, notes, title, isRestricted: readers === 'restricted' }
      const saved = wantsPage ? await saveMeetingNotesPage(page) : undefined
      if (wantsMessage) await postFollowUpMessage(queryClient, { userId, channelId, text })
      return saved
    },
    onSuccess: (saved) => {
      void refresh('pages')
      onClose()
      showToast({
        title: saved ? t('followUp.saved', 'Notes saved') : t('followUp.posted', 'Message posted'),
        ...(saved && {
          action: { label: t('followUp.open', 'Open page'), onClick: () => void navigate(`/knowledge/${saved}`) },
        }),
      })
    },
    meta: { tellsFailure: true },
  })
  const faces = attendees.flatMap((id) => people.find((one) => one.id === id) ?? [])
  return (
    <Dialog
      title={t('followUp.title', 'Follow up on {{title}}', { title: meeting.title })}
      onClose={onClose}
      action={{ label: t('followUp.save', 'Save follow-up'), onClick: () => save.mutate(), loading: save.isPending }}
    >
      <div className="grid gap-4">
        {faces.length > 0 && (
          <p className="flex items-center gap-2 text-sm text-muted-foreground">
            <AvatarStack people={faces} max={6} />
            {t('followUp.people', 'took part')}
          </p>
        )}
        {mayWrite && (
          <>
            <Textarea label={t('followUp.notes', 'Notes')} rows={5} value={notes} onChange={setNotes} />
            <div className="grid gap-4 sm:grid-cols-2">
              <TextField
                label={t('followUp.pageTitle', 'Title of the page')}
                placeholder={`Notes — ${meeting.title}`}
                autoComplete="off"
                value={title}
                onChange={setTitle}
              />
              <SegmentedRadioGroup
                label={t('followUp.readers', 'Who reads it')}
                options={[
                  { value: 'all', label: t('followUp.all', 'Everybody') },
                  { value: 'restricted', label: t('followUp.restricted', 'Only me') },
                ]}
                value={readers}
                onChange={setReaders}
              />
            </div>
          </>
        )}
        <div className="grid gap-4 border-t pt-4">
          <Suspense fallback={<div className="h-14" />}>
            <ChannelSelect
              label={t('followUp.channel', 'Post to a channel')}
              value={channelId}
              onChange={setChannelId}
            />
          </Suspense>
          <Textarea label={t('followUp.message', 'Message')} rows={2} value={text} onChange={setText} />
        </div>
        {save.error && (
          <p role="alert" className="text-sm text-red-text">
            {errorMessageOf(save.error)}
          </p>
        )}
      </div>
    </Dialog>
  )
}
