import { Archive, Clock, FolderOpen, FolderX, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { ProjectView } from './projects'

type Props = {
  view: ProjectView | undefined
  /** In which folder nothing lies; it may be gone. */
  folder: 'top' | 'open' | 'missing'
  /** Projects lie in folders only. */
  hasFolders: boolean
  canEdit: boolean
  onLeaveFolder: () => void
  /** The button that begins something new. */
  begin: ReactNode
}

/** What stands in place of a list without projects. */
export function NoProjects({ view, folder, hasFolders, canEdit, onLeaveFolder, begin }: Props) {
  const { t } = useTranslation('projects')
  if (view === 'bin')
    return (
      <EmptyState
        icon={Trash2}
        title={t('binEmpty', 'The trash is empty')}
        text={t('binUse', 'Deleted projects wait here for 30 days, in case you want them back')}
      />
    )
  if (view === 'archived')
    return (
      <EmptyState
        icon={Archive}
        title={t('archiveEmpty', 'Nothing is archived')}
        text={t('archiveUse', 'Archive what is done but worth keeping. It waits here, out of the way.')}
      />
    )
  if (view === 'unused')
    return (
      <EmptyState
        icon={Clock}
        title={t('noneUnused', 'No unused projects')}
        text={t('unusedUse', 'What nobody has opened for six months shows up here')}
      />
    )
  if (folder === 'missing')
    return (
      <EmptyState
        icon={FolderX}
        title={t('files:folderGone', 'This folder can’t be found')}
        text={t('files:goneText', 'It may have been deleted, or only others can see it')}
        actions={<Button onClick={onLeaveFolder}>{t('access.back', 'Go to my projects')}</Button>}
      />
    )
  if (folder === 'open')
    return (
      <EmptyState
        icon={FolderOpen}
        title={t('folderEmpty', 'No projects in this folder')}
        text={canEdit ? t('folderUse', 'Drag projects onto a folder, or choose “Move to…” in their menu') : undefined}
      />
    )
  return (
    <EmptyState
      icon={FolderOpen}
      title={hasFolders ? t('onlyFolders', 'No projects outside of folders') : t('empty', 'No projects yet')}
      text={t('use', 'Everything you design, write and record appears here')}
      actions={begin}
    />
  )
}
