/*
 * Offers the ways to add something to a section: a photo, a folder or files. Photos go straight to
 * onFiles, the upload button leaves choosing to onChoose, and a new folder is made in a dialog
 * that is kept here.
 */
import { Camera, FolderPlus, Upload } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { takePhoto } from '~/shared/files/chooseFile'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { IconButton } from '~/shared/ui/IconButton'
import { FolderDialog } from './FolderDialog'
import type { useFolder } from './useFolder'

type Props = {
  assetClass: string
  library: ReturnType<typeof useFolder>
  onFiles: (files: File[]) => void
  onChoose: () => void
  /** In the middle of an empty page, where only the first step stands. */
  isInPage?: boolean
}

/** What can be added to a section. */
export function SectionActions({ assetClass, library, onFiles, onChoose, isInPage }: Props) {
  const { t } = useTranslation('brand')
  // The dialog is mounted only while this is true, so each opening starts with a blank form and a
  // new folder id.
  const [isNaming, setNaming] = useState(false)
  // Needs one of these two classes and a touch-like main pointer. It is read at render without a
  // listener, so a change of pointer shows at the next render.
  const hasCamera = ['image', 'element'].includes(assetClass) && matchMedia('(pointer: coarse)').matches
  return (
    <>
      {hasCamera && (
        <IconButton icon={Camera} label={t('files.takePhoto', 'Take a photo')} onClick={() => takePhoto(onFiles)} />
      )}
      {!isInPage && (
        <IconButton icon={FolderPlus} label={t('folder.new', 'New folder')} onClick={() => setNaming(true)} />
      )}
      <HeaderButton icon={Upload} label={t('files.upload', 'Upload')} onClick={onChoose} />
      {isNaming && (
        <FolderDialog
          parentId={library.folderId}
          assetClass={assetClass}
          isInPrivate={library.isPrivate(library.folderId)}
          onClose={() => setNaming(false)}
        />
      )}
    </>
  )
}
