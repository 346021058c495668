/*
 * Shows the attachments of a message that have no content id as a row of buttons, each coloured by
 * the ending of its file name. A click fetches the file through attachmentFile, hands it to
 * saveBlobToDevice and reports the outcome in a toast. Two pieces of state run beside each other:
 * the id of the file being fetched, and the attachment for which SaveToFilesDialog is open.
 */
import { Download, File, FolderDown, LoaderCircle } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import type { Attachment } from '~/modules/mail/services/conversation'
import { attachmentFile } from './attachments'

const SaveToFilesDialog = promptPart(() => import('./SaveToFilesDialog').then((file) => file.SaveToFilesDialog))

/**
 * Tested from the top against the end of the name, and the first match wins, so "Plan.PDF" is red
 * and "backup.tar.gz" amber. The patterns carry no g flag: with it, test would remember where it
 * stopped and give changing answers for the same name.
 */
const tones: [kind: RegExp, tone: Tone][] = [
  [/\.pdf$/i, 'red'],
  [/\.(xlsx?|csv|ods)$/i, 'green'],
  [/\.(docx?|odt|txt|md)$/i, 'blue'],
  [/\.(pptx?|key)$/i, 'orange'],
  [/\.(png|jpe?g|gif|webp|svg|heic)$/i, 'purple'],
  [/\.(zip|gz|rar)$/i, 'amber'],
]

/**
 * A name without a known ending, such as "README", finds no entry and becomes neutral.
 */
const toneOf = (name: string): Tone => tones.find(([kind]) => kind.test(name))?.[1] ?? 'neutral'

/** The mark of a file in mail, in the colour of its kind. */
export const FileMark = ({ name }: { name: string }) => (
  <span
    className={classes('flex size-7 shrink-0 items-center justify-center rounded-sm', toneClasses[toneOf(name)].soft)}
  >
    <File size={16} aria-hidden />
  </span>
)

/** The files of a message: a click downloads one. */
export function MailAttachments({ attachments }: { attachments: Attachment[] }) {
  const { t, i18n } = useTranslation('comms')
  const { canAccess } = useModuleAccess()
  const [loading, setLoading] = useState<string>()
  // The whole attachment and not just its id, because the dialog needs it; undefined means the
  // dialog is closed.
  const [saved, setSaved] = useState<Attachment>()
  // Attachments with a content id are left out, so a message that has no others draws nothing at
  // all.
  const files = attachments.filter(({ content_id }) => content_id === null)
  // Has to stay below the hooks, which React needs to meet in the same order in each render.
  if (files.length === 0) return null
  const download = async (attachment: Attachment) => {
    setLoading(attachment.id)
    try {
      // Both steps are awaited, so the toast of success appears only once fetching and saving have
      // gone through; a failure in either ends in the catch.
      await saveBlobToDevice(await attachmentFile(attachment), attachment.name)
      showToast({ title: t('attachments.downloaded', 'Downloaded {{name}}', { name: attachment.name }) })
    } catch (error) {
      console.error('[mail] attachment', error)
      showToast({ kind: 'error', title: t('i18n.failedToDownloadAttachment', 'Failed to download attachment') })
    } finally {
      // Runs after success and failure alike; without it a failed file would keep its spinner and
      // a disabled button.
      setLoading(undefined)
    }
  }
  return (
    <>
      <ul aria-label={t('attachments.list', 'Attachments')} className="mt-4 flex flex-wrap gap-2">
        {files.map((file) => (
          <li key={file.id} className="flex h-11 max-w-full min-w-0 items-center rounded-md border pe-1 text-sm">
            <button
              type="button"
              disabled={loading === file.id}
              onClick={() => void download(file)}
              aria-label={t('attachments.download', 'Download {{name}}', { name: file.name })}
              className="group flex h-full min-w-0 items-center gap-2.5 rounded-md ps-2 pe-2 hover:bg-hover"
            >
              {loading === file.id ? (
                <span className="flex size-7 items-center justify-center">
                  <LoaderCircle size={16} className="animate-spin" aria-hidden />
                </span>
              ) : (
                <FileMark name={file.name} />
              )}
              <span className="truncate font-medium">{file.name}</span>
              <span className="tnum shrink-0 text-xs text-subtle-foreground">
                {writeBytes(file.size_bytes, i18n.language)}
              </span>
              <Download size={14} className="shrink-0 text-subtle-foreground" aria-hidden />
            </button>
            {canAccess('assets', 'contribute') && (
              <IconButton
                icon={FolderDown}
                size="sm"
                label={t('attachments.save', 'Save {{name}} to Files', { name: file.name })}
                onClick={() => setSaved(file)}
              />
            )}
          </li>
        ))}
      </ul>
      {saved && <SaveToFilesDialog attachment={saved} onClose={() => setSaved(undefined)} />}
    </>
  )
}
