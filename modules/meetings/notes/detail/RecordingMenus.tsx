import { useQuery } from '@tanstack/react-query'
import { Captions, Clapperboard, Download, FileText, Library, RotateCw, Trash2 } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isFilm, isFilmType } from '~/packages/core/meetings/recordingMedia'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { TimedWord } from '~/packages/core/meetings/speakers'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { showFailure } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { showToast } from '~/shared/ui/showToast'
import type { MeetingRecording } from '~/modules/meetings/notes/recordings'
import { indexedRecordingsQuery } from '~/modules/meetings/notes/recordingsData'
import { useDeletable } from '~/modules/meetings/notes/useDeletable'
import { useRecordingChanges } from '~/modules/meetings/notes/useRecordingChanges'
import { ShareRecordingButton } from '~/modules/meetings/notes/sharing/ShareRecordingButton'
import { videoEditorAddress } from './videoEditorAddress'
import { writeCaptions, type WrittenFile, writeTranscript } from './exports'

type Props = {
  recording: MeetingRecording
  title: string
  isOwn: boolean
  /** Absent for those who may only read it. */
  onRunAgain: (() => void) | undefined
}

const save = ({ name, type, content }: WrittenFile) => saveBlobToDevice(new Blob([content], { type }), name)

/** What leaves the product of a recording, and what else can be done with it. */
export function RecordingMenus({ recording, title, isOwn, onRunAgain }: Props) {
  const { t } = useTranslation('notes')
  const workspaceId = useWorkspaceId()
  const { id, text, edited_text } = recording
  const isKnown = useQuery(indexedRecordingsQuery(workspaceId)).data?.includes(id)
  const { addToKnowledge, deleteRecording } = useRecordingChanges()
  const isDeletable = useDeletable()
  const hasText = Boolean(edited_text || text)
  const navigate = useNavigate()
  const { canAccess } = useModuleAccess()
  const isFilmed = isFilm(recording) || isFilmType(recording.recording_type)
  const exportTranscript = async (format: 'md' | 'txt') => {
    await save(writeTranscript(recording, format))
    showToast({ title: t('exported', 'Exported as {{format}}', { format: format.toUpperCase() }) })
  }
  const exportCaptions = async (format: 'vtt' | 'srt') => {
    try {
      const { data } = await backendClient
        .from('notetaker_transcriptions')
        .select('word_timestamps')
        .eq('id', id)
        .maybeSingle()
        .throwOnError()
      const words = (data?.word_timestamps ?? []) as TimedWord[]
      if (words.length === 0)
        return showToast({ kind: 'info', title: t('noTimes', 'No caption timing data available for this recording') })
      await save(writeCaptions(recording, words, format))
      showToast({ title: t('exportedCaptions', 'Exported {{format}} captions', { format: format.toUpperCase() }) })
    } catch (error) {
      showFailure(error, t('notExported', 'The captions could not be exported'))
    }
  }
  const editFilm = async () => {
    try {
      const address = await videoEditorAddress(recording, title)
      if (address) await navigate(address)
      else showToast({ kind: 'info', title: t('noFilm', 'No video file available to edit') })
    } catch (error) {
      showFailure(error, t('filmNotOpened', 'The video editor could not be opened'))
    }
  }
  return (
    <>
      <DropdownMenu
        align="end"
        trigger={<Button icon={Download}>{t('export', 'Export')}</Button>}
        entries={[
          { label: 'Markdown', icon: FileText, disabled: !hasText, onSelect: () => void exportTranscript('md') },
          {
            label: t('plainText', 'Plain text'),
            icon: FileText,
            disabled: !hasText,
            onSelect: () => void exportTranscript('txt'),
          },
          'line',
          {
            label: t('captions', 'Captions ({{format}})', { format: 'WebVTT' }),
            icon: Captions,
            onSelect: () => void exportCaptions('vtt'),
          },
          {
            label: t('captions', 'Captions ({{format}})', { format: 'SRT' }),
            icon: Captions,
            onSelect: () => void exportCaptions('srt'),
          },
        ]}
      />
      {recording.workspace_id && (
        <ShareRecordingButton
          transcriptionId={id}
          transcriptionTitle={title}
          isOwn={isOwn}
          isOfMeeting={recording.meeting_id !== null}
        />
      )}
      <MoreMenu
        entries={[
          hasText &&
            !isKnown &&
            canAccess('knowledge', 'contribute') && {
              label: t('knowledge.offer', 'Add to the knowledge base'),
              icon: Library,
              onSelect: () => void addToKnowledge({ id, workspace_id: workspaceId, title }),
            },
          isFilmed &&
            canAccess('create', 'contribute') && {
              label: t('editFilm', 'Edit in the video editor'),
              icon: Clapperboard,
              onSelect: () => void editFilm(),
            },
          onRunAgain && { label: t('runAgain', 'Run again'), icon: RotateCw, onSelect: onRunAgain },
          'line',
          isDeletable(recording) && {
            label: t('delete.action', 'Delete'),
            icon: Trash2,
            danger: true,
            onSelect: () => void deleteRecording({ id, title }),
          },
        ]}
      />
    </>
  )
}
