import { useMutation, useQueryClient } from '@tanstack/react-query'
import {
  Copy,
  Download,
  FileText,
  FolderInput,
  Link2,
  Maximize2,
  Pencil,
  SquarePen,
  Star,
  StarOff,
  Tag,
  Trash2,
} from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { duplicateFile } from '~/modules/files/services/duplicateFile'
import type { PictureFormat } from '~/modules/files/services/downloads'
import { fileAddress, storedFile, type LibraryFile } from '~/modules/files/services/libraryFile'
import { getLifecyclePermissions } from '~/modules/files/services/lifecycle'
import { availabilityOf, inSize, sizePresets } from '~/modules/files/services/sizePresets'
import { useDownload } from '~/modules/files/services/useDownload'
import { fileQueries, useFileChanges } from '~/modules/files/services/useFileChanges'
import { canBeDocument, useOpenAsDocument } from '~/modules/files/services/useOpenAsDocument'
import { useOpenInEditor } from '~/modules/files/services/useOpenInEditor'
import { useStars } from '~/modules/files/services/useStars'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { showToast } from '~/shared/ui/showToast'
import type { FileQuestion } from './FileDialogs'

type Acts = {
  canEdit: boolean
  onOpen: (file: LibraryFile) => void
  onAsk: (what: FileQuestion['ask'], file: LibraryFile) => void
}

const rasterFormat = (file: LibraryFile): PictureFormat | undefined => {
  const { mimeType = '' } = storedFile(file)
  if (file.type !== 'image' || mimeType === 'image/svg+xml') return undefined
  return mimeType === 'image/png' || mimeType === 'image/webp' ? mimeType : 'image/jpeg'
}

/** What can be done with a file in a list. */
export function useFileMenu({ canEdit, onOpen, onAsk }: Acts) {
  const { t } = useTranslation('files')
  const userId = useUserId()
  const canConvert = useModuleAccess().canAccess('create', 'contribute')
  const queryClient = useQueryClient()
  const download = useDownload()
  const { remove } = useFileChanges()
  const openInEditor = useOpenInEditor()
  const openAsDocument = useOpenAsDocument()
  const { isStarred, toggleStar } = useStars()
  const duplicate = useMutation({
    mutationFn: (file: LibraryFile) =>
      duplicateFile(file, t('copyOf', 'Copy of {{name}}', { name: file.name }), userId),
    onSuccess: () => {
      for (const list of fileQueries) void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { failureTitle: t('notDuplicated', 'The file could not be duplicated') },
  })

  const sizesOf = (file: LibraryFile): MenuEntry[] => {
    const format = rasterFormat(file)
    if (!format) return []
    return sizePresets.map((preset) => ({
      label: t(preset.name.key, preset.name.english),
      text: `${preset.width} × ${preset.height}`,
      disabled: !availabilityOf(preset, storedFile(file)).isAvailable,
      onSelect: () => void download([file], inSize(file.name, preset, { fit: 'contain', format, quality: 0.92 })),
    }))
  }

  return (file: LibraryFile): MenuEntry[] => {
    const sizes = sizesOf(file)
    const { canDownload } = getLifecyclePermissions(file.state, null)
    const isDesign = Boolean(file.web_edit_url)
    return [
      { label: t('open', 'Open'), icon: Maximize2, onSelect: () => onOpen(file) },
      isDesign && {
        label: t('openDesign', 'Open in its editor'),
        icon: SquarePen,
        href: file.web_edit_url ?? undefined,
      },
      !isDesign &&
        canEdit &&
        file.type === 'image' && {
          label: t('editPicture', 'Edit picture'),
          icon: SquarePen,
          onSelect: () => openInEditor(file),
        },
      !isDesign &&
        canDownload && {
          label: t('download', 'Download'),
          icon: Download,
          ...(sizes.length > 0
            ? {
                entries: [
                  { label: t('original', 'As it is'), onSelect: () => void download([file]) },
                  'line' as const,
                  ...sizes,
                ],
              }
            : { onSelect: () => void download([file]) }),
        },
      {
        label: t('copyLink', 'Copy link'),
        icon: Link2,
        onSelect: () =>
          void copyTextToClipboard(`${location.origin}${fileAddress(file.id)}`).then(
            () => showToast({ title: t('linkCopied', 'Link copied') }),
            () => showToast({ kind: 'error', title: t('linkNotCopied', 'The link could not be copied') }),
          ),
      },
      {
        label: isStarred(file.id) ? t('unstar', 'Remove star') : t('star', 'Add star'),
        icon: isStarred(file.id) ? StarOff : Star,
        onSelect: () => toggleStar(file.id),
      },
      'line',
      canEdit && { label: t('rename', 'Rename'), icon: Pencil, onSelect: () => onAsk('name', file) },
      canEdit && { label: t('editTags', 'Edit tags'), icon: Tag, onSelect: () => onAsk('tags', file) },
      canEdit && { label: t('moveTo', 'Move to…'), icon: FolderInput, onSelect: () => onAsk('folder', file) },
      canEdit &&
        !isDesign && { label: t('duplicate', 'Duplicate'), icon: Copy, onSelect: () => duplicate.mutate(file) },
      canConvert &&
        canBeDocument(file) && {
          label: t('toDocument', 'Convert to document'),
          icon: FileText,
          onSelect: () => openAsDocument.mutate(file),
        },
      'line',
      canEdit && { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => remove([file.id]) },
    ]
  }
}
