import type { Editor } from '@tiptap/core'
import { ImagePlus } from 'lucide-react'
import type { RefObject } from 'react'
import { reasonOf } from '~/shared/notices/reasonOf'
import { uploadDocumentImage } from '~/shared/files/uploadDocumentImage'
import { decodePicture } from '~/packages/core/files/decodePicture'
import { shrinkPicture } from '~/packages/core/files/shrinkPicture'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { chooseFiles } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'

/** The text of a mail is so wide. Some programs know no other size than the one that is written down. */
const mailWidth = 592
const most = 400_000

/** Stores a picture where every reader of a mail can open it, in a form that all mail programs show. */
export async function storeMailPicture(workspaceId: string, file: File): Promise<{ src: string; width?: number }> {
  const size = await decodePicture(file)
  const picture = file.type === 'image/gif' ? file : ((await shrinkPicture(file, most)) ?? file)
  const src = await uploadDocumentImage(picture, workspaceId, { isFinished: true })
  return { src, ...(size?.naturalWidth && { width: Math.min(size.naturalWidth, mailWidth) }) }
}

/** Puts pictures of this device where the cursor stands. */
export function AddPictureButton({ editor }: { editor: RefObject<Editor | null> }) {
  const { t } = useTranslation('marketing')
  const workspaceId = useWorkspaceId()
  const add = async (files: File[]) => {
    try {
      const stored = await Promise.all(files.map((file) => storeMailPicture(workspaceId, file)))
      const pictures = stored.map((picture) => ({ type: 'image', attrs: { ...picture, alt: '' } }))
      editor.current?.chain().focus().insertContent(pictures).run()
    } catch (error) {
      const text = reasonOf(error)
      showToast({ kind: 'error', title: t('writing:pictureFailed', 'Failed to upload image'), text })
    }
  }
  return (
    <Button
      variant="ghost"
      size="xs"
      icon={ImagePlus}
      onClick={() => chooseFiles('image/png,image/jpeg,image/webp,image/gif', (files) => void add(files))}
    >
      {t('addPicture', 'Add image')}
    </Button>
  )
}
