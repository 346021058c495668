import { useMutation, useQueryClient } from '@tanstack/react-query'
import { History, Pencil } from 'lucide-react'
import { type ReactNode, Suspense, useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { invalidateProjectQueries, renameProject } from '~/modules/create/services/projectChanges'
import type { DesignVersion } from '~/shared/editor/versions/versions'
import { keepVersion } from '~/shared/editor/versions/versionsData'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import type { DocumentSession } from '~/shared/editor/saving/documentSession'
import { forgetClosed } from '~/shared/flow/mentions/notifyEntityMentions'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { showToast } from '~/shared/ui/showToast'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { RenameDialog } from './RenameDialog'

const VersionsSheet = lazyPart(() =>
  import('~/modules/create/services/versions/VersionsSheet').then((file) => file.VersionsSheet),
)

type Opened<Content> = {
  project: { id: string; name: string }
  /** Whether the person decides what it is called. Guests change only what it holds. */
  canManage: boolean
  readVersion: (version: DesignVersion) => Promise<Content>
  /** How an earlier version looked. Without it one goes back to it unseen. */
  drawVersion?: (content: Content) => ReactNode
  /** Puts the content of an earlier version in the place of the present one, as one step that `undo` takes back. */
  returnTo: (content: Content) => void
  undo: () => void
  /** Stores it where that has not happened yet: only then it can get another name. */
  beStored?: () => Promise<void>
  /** Makes versions of the work from before an earlier one comes back, and of the work with it. */
  session?: Pick<DocumentSession<Content>, 'saveDocument' | 'version'>
  /** Where the editor has a list of them itself. */
  onVersions?: () => void
  /** Told of each new name. */
  onRename?: (name: string) => void
}

/** The name of the project that is open in an editor, what its menu begins with, and the dialogs behind that. */
export function useOpenedProject<Content>(opened: Opened<Content>): {
  name: string
  rename: (name: string) => void
  nameEntries: MenuEntry[]
  /** Nothing for those who may not go back to one. */
  showVersions?: () => void
  /** Puts an earlier version in the place of the present work, which stays a version. */
  restore: (version: DesignVersion) => Promise<void>
  dialogs: ReactNode
} {
  const { project, canManage, readVersion, drawVersion, returnTo, undo, session, onVersions, onRename, beStored } =
    opened
  const { t } = useTranslation('projects')
  const queryClient = useQueryClient()
  const [name, setName] = useState(project.name)
  const [shown, setShown] = useState<'name' | 'versions'>()
  const close = () => setShown(undefined)
  usePageTitle(name)
  useEffect(() => () => forgetClosed(project.id), [project.id])

  const show = (next: string) => {
    setName(next)
    onRename?.(next)
  }
  const rename = useMutation({
    mutationFn: async (next: string) => {
      await beStored?.()
      return renameProject(project.id, next)
    },
    meta: { failureTitle: t('notRenamed', 'Failed to rename project') },
    onMutate: show,
    onSuccess: () => invalidateProjectQueries(queryClient),
    onError: () => show(name),
  })
  const restore = async (version: DesignVersion) => {
    const content = await readVersion(version)
    if ((await session?.saveDocument('autosave')) === false)
      throw new Error('The present work could not be saved first')
    const before = session?.version()
    if (before) await keepVersion(project.id, before)
    returnTo(content)
    const isSaved = await session?.saveDocument('manual')
    const { version_number: number } = version
    showToast({
      title: session
        ? t('common:i18n.versionLoaded', 'Version {{number}} loaded', { number })
        : t('editor:versions.restored', 'The earlier version is back'),
      text: isSaved ? t('common:i18n.savedAsNewVersion', 'Saved as a new version.') : undefined,
      action: { label: t('common:undo', 'Undo'), onClick: undo },
    })
  }
  const readPages =
    drawVersion &&
    (async (version: DesignVersion) => {
      const content = await readVersion(version)
      return [{ id: project.id, name, draw: () => drawVersion(content) }]
    })
  const openVersions = onVersions ?? (() => setShown('versions'))
  const showVersions = canManage ? openVersions : undefined
  return {
    name,
    rename: rename.mutate,
    showVersions,
    restore,
    nameEntries: canManage
      ? [
          { label: t('rename', 'Rename'), icon: Pencil, onSelect: () => setShown('name') },
          { label: t('versions.title', 'Versions'), icon: History, onSelect: openVersions },
        ]
      : [],
    dialogs: (
      <>
        <Suspense>
          {shown === 'versions' && (
            <VersionsSheet projectId={project.id} onChoose={restore} readPages={readPages} onClose={close} />
          )}
        </Suspense>
        {shown === 'name' && <RenameDialog name={name} onRename={(next) => rename.mutate(next)} onClose={close} />}
      </>
    ),
  }
}
