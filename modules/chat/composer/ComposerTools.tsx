import { AtSign, Mic, Smile, Type, Video } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { canRecordFilm, recordFilm } from '~/shared/recording/recordFilm'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { keepFocus } from '~/shared/writing/keepFocus'
import { AddFiles } from './AddFiles'
import { addDraftFile } from './drafts'
import { EmojiPicker } from './EmojiPicker'
import { canRecordVoice } from './useVoiceRecording'

type Props = {
  draftKey: string
  /** A message that stands already keeps its files. */
  isEdit: boolean
  hasFormats: boolean
  onFormats: () => void
  onFiles: (files: File[]) => void
  onWrite: (text: string) => void
  onRecordVoice: () => void
  onFilm?: (film: () => Promise<void>) => Promise<void>
}

/** What can be put into a message besides words. */
export function ComposerTools({
  draftKey,
  isEdit,
  hasFormats,
  onFormats,
  onFiles,
  onWrite,
  onRecordVoice,
  onFilm = (film) => film(),
}: Props) {
  const { t } = useTranslation('chat')
  const chooser = useRef<HTMLInputElement>(null)
  const film = () =>
    void onFilm(() =>
      recordFilm({
        action: t('attachFilm', 'Add to the message'),
        hasFace: true,
        // They may have gone to another conversation meanwhile.
        take: (file) => addDraftFile(draftKey, file),
      }),
    )
  return (
    <>
      {!isEdit && (
        <>
          <AddFiles onDevice={() => chooser.current?.click()} onFiles={onFiles} />
          <input
            ref={chooser}
            type="file"
            multiple
            hidden
            onChange={({ currentTarget }) => {
              onFiles([...(currentTarget.files ?? [])])
              currentTarget.value = ''
            }}
          />
        </>
      )}
      <Popover
        label={t('emoji', 'Emoji')}
        side="top"
        trigger={<IconButton icon={Smile} size="sm" label={t('emoji', 'Emoji')} />}
      >
        {(close) => (
          <EmojiPicker
            onChoose={(sign) => {
              close()
              onWrite(sign)
            }}
          />
        )}
      </Popover>
      <IconButton
        {...keepFocus}
        icon={AtSign}
        size="sm"
        label={t('mention', 'Mention someone')}
        onClick={() => onWrite('@')}
      />
      <IconButton
        {...keepFocus}
        icon={Type}
        size="sm"
        label={t('format', 'Format text')}
        aria-pressed={hasFormats}
        onClick={onFormats}
      />
      {!isEdit && canRecordVoice() && (
        <IconButton icon={Mic} size="sm" label={t('recordVoice', 'Record a voice message')} onClick={onRecordVoice} />
      )}
      {draftKey && canRecordFilm() && (
        <IconButton icon={Video} size="sm" label={t('recordFilm', 'Record your screen')} onClick={film} />
      )}
    </>
  )
}
