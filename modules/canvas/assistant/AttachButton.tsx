import { useMutation } from '@tanstack/react-query'
import { FileText, Palette, Paperclip } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { downscaleImageForUpload } from '~/shared/drawing/media/downscaleImageForUpload'
import { chooseFile } from '~/shared/files/chooseFile'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import type { DesignChat } from './designChat'
import { failureWords } from './failureWords'
import { analyzeStyleReference } from './styleReference'

const pictures = 'image/png,image/jpeg,image/webp,image/heic,image/heif'

/** Adds a photo to what is asked: for what it says, or for how it looks. */
export function AttachButton({ chat }: { chat: DesignChat }) {
  const { t } = useTranslation('editor')
  const look = useMutation({
    meta: { tellsFailure: true },
    mutationFn: async (file: File) => {
      const thumbnailUrl = URL.createObjectURL((await downscaleImageForUpload(file, 1024)) ?? file)
      const reference = await analyzeStyleReference(thumbnailUrl)
      chat.references.set([...chat.references.get(), { ...reference, thumbnailUrl }])
    },
    onError: (error) => showToast({ kind: 'error', title: failureWords(error) }),
  })
  const attach = (file: File) =>
    chat.attachments.set([...chat.attachments.get(), { id: crypto.randomUUID(), name: file.name, file }])
  return (
    <DropdownMenu
      align="end"
      side="top"
      trigger={
        <IconButton
          size="sm"
          icon={Paperclip}
          label={t('aiAssistant.attach', 'Add a photo')}
          loading={look.isPending}
        />
      }
      entries={[
        {
          label: t('aiAssistant.attachMenu', 'Photo of a menu, to turn into a page'),
          icon: FileText,
          onSelect: () => chooseFile(pictures, attach),
        },
        {
          label: t('aiAssistant.attachStyle', 'Photo of a style to follow'),
          icon: Palette,
          onSelect: () => chooseFile(pictures, (file) => look.mutate(file)),
        },
      ]}
    />
  )
}
