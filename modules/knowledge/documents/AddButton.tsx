import { FolderPlus, FolderTree, Plus, Upload } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { SplitButton } from '~/shared/ui/SplitButton'

export function chooseFiles(onFiles: (files: File[]) => void): void {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', multiple: true })
  input.addEventListener('change', () => onFiles([...(input.files ?? [])]))
  input.click()
}

type Props = {
  folderId: string | undefined
  /** Something else is the first thing to do. */
  isSecond?: boolean
  onUpload: () => void
  onNewFolder: () => void
}

/** Files and folders, and whatever other features bring into the knowledge base. */
export function AddButton({ folderId, isSecond, onUpload, onNewFolder }: Props) {
  const { t } = useTranslation('kb')
  const navigate = useNavigate()
  const canSetUp = useModuleAccess().canAccess('knowledge', 'contribute')
  return (
    <>
      <FeatureParts place="knowledge add" recordId={folderId ?? ''} isQuiet />
      <SplitButton
        variant={isSecond ? 'secondary' : 'primary'}
        icon={Plus}
        onClick={onUpload}
        entries={[
          { label: t('addFiles', 'Upload files'), icon: Upload, onSelect: onUpload },
          { label: t('newFolder', 'New Folder'), icon: FolderPlus, onSelect: onNewFolder },
          canSetUp && {
            label: t('setup.page', 'Set up Knowledge'),
            icon: FolderTree,
            onSelect: () => void navigate('/intelligence/kb/setup'),
          },
        ]}
      >
        {t('add', 'Add')}
      </SplitButton>
    </>
  )
}
