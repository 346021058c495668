import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Suspense, useState } from 'react'
import { useNavigate } from 'react-router'
import { ChannelSelect } from '~/modules/chat/services/ChannelSelect'
import type { MeetingListItem } from '~/modules/meetings/services/list/meetingList'
import { meetingConversationQuery, useMeetingAttendees } from '~/modules/meetings/services/list/meetingListData'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useAgreed } from './agreed'
import { postFollowUpMessage, saveMeetingNotesPage, writeNotes } from './followUps'

type Props = { meeting: Pick<MeetingListItem, 'meetingId' | 'title' | 'meetingCode'>; onClose: () => void }

const MeetingPromises = lazyPart(() =>
  import('~/modules/meetings/notes/promises/MeetingPromises').then((file) => file.MeetingPromises),
)

/** After a meeting: notes for the wiki, and a word to a conversation. Either of them, or both. */
export function FollowUpDialog({ meeting, onClose }: Props) {
  const { t, i18n } = useTranslation('meeting')
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const navigate = useNavigate()
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const mayWrite = useModuleAccess().canAccess('knowledge', 'contribute')
  const people = useWorkspacePeople()
  const { data: attendees = [] } = useMeetingAttendees(meeting.meetingId)
  const items = useAgreed(meeting)
  const [pageId] = useState(() => crypto.randomUUID())
  const [typedNotes, setNotes] = useState<string>()
  const notes =
    typedNotes ??
    writeNotes(
      items,
      { decisions: t('meetingAI.decisions', 'Decisions'), actions: t('meetingAI.actionItems', 'Action items') },
      i18n.language,
    )
  const [title, setTitle] = useState('')
  const usualTitle = t('followUp.usualTitle', 'Notes — {{title}}', { title: meeting.title })
  const [readers, setReaders] = useState<'all' | 'restricted'>('all')
  const { data: conversation = null } = useQuery(meetingConversationQuery(meeting.meetingId))
  const [chosenChannel, setChannelId] = useState<string | null>()
  const [text, setText] = useState('')
  // One that is only proposed gets no empty message.
  const channelId = chosenChannel === undefined && text.trim() ? conversation : chosenChannel
  const wantsMessage = Boolean(channelId || text.trim())
  const save = useMutation({
    mutationFn: async () => {
      // What is missing is said before anything is written.
      if (wantsMessage && !channelId) throw new Error(t('followUp.noChannel', 'Pick a channel first'))
      if (wantsMessage && !text.trim()) throw new Error(t('followUp.noText', 'Write a message first'))
      const wantsPage = mayWrite && notes.trim() !== ''
      if (!wantsPage && !wantsMessage) throw new Error(t('followUp.noNotes', 'Add notes content first'))
      const page = {
        id: pageId,
        workspaceId,
        meeting,
        notes,
        title: title.trim() || usualTitle,
        isRestricted: readers === 'restricted',
      }
      const saved = wantsPage ? await saveMeetingNotesPage(page) : undefined
      if (wantsMessage) await postFollowUpMessage(queryClient, { userId, channelId: channelId ?? null, text })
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
  const faces = attendees.map((one) => people.find(({ id }) => id === one.id) ?? one)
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
            <span className="min-w-0 truncate">
              {t('followUp.people', 'With {{names}}', {
                names: new Intl.ListFormat(i18n.language).format(faces.map(({ name }) => name)),
              })}
            </span>
          </p>
        )}
        {items.length > 0 && (
          <section aria-label={t('meetingAI.actionItems', 'Action items')} className="-mx-5">
            <Suspense fallback={null}>
              <MeetingPromises
                meeting={{ id: meeting.meetingId, title: meeting.title }}
                items={items.filter(({ type }) => type !== 'decision')}
              />
            </Suspense>
          </section>
        )}
        {mayWrite && (
          <>
            <Textarea label={t('followUp.notes', 'Notes')} rows={5} value={notes} onChange={setNotes} />
            <div className="grid gap-4 sm:grid-cols-2">
              <TextField
                label={t('followUp.pageTitle', 'Title of the page')}
                placeholder={usualTitle}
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
              value={chosenChannel === undefined ? conversation : chosenChannel}
              onChange={setChannelId}
            />
          </Suspense>
          <Textarea label={t('followUp.message', 'Message')} rows={2} value={text} onChange={setText} />
        </div>
        {save.error && <Problem>{reasonOf(save.error)}</Problem>}
      </div>
    </Dialog>
  )
}
