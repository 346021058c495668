import { useMutation, useQueryClient } from '@tanstack/react-query'
import { History, Pencil } from 'lucide-react'
import { Suspense, useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import type { DesignPage } from '~/modules/create/services/page/designPage'
import { CanvasEditor } from '~/modules/canvas/editor/CanvasEditor'
import { saveAsCopy } from '~/modules/canvas/saving/designSaving'
import { RenameDialog } from '~/modules/create/services/projects/RenameDialog'
import type { Design } from '~/modules/create/services/store/design'
import { invalidateProjectQueries, renameProject } from '~/modules/create/services/projectChanges'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { SessionBanner } from '~/shared/editor/saving/SessionBanner'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { showToast } from '~/shared/ui/showToast'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { createEditingSession } from './editingSession'

const VersionsSheet = lazyPart(() =>
  import('~/modules/create/services/versions/VersionsSheet').then((file) => file.VersionsSheet),
)

type Props = {
  /** Null where there is nothing to go back to. */
  backHref?: string | null
  /** What the surroundings of the editor add to the menu of the name. */
  nameEntries?: MenuEntry[]
  design: Design
  region?: string
  pages: DesignPage[]
  isReadOnly: boolean
  /** Was let in to this one design: may change its pages, but not what it is called or who sees it. */
  isGuest?: boolean
  /** Opens and saves the design where nobody is signed in. */
  accessToken?: string
  /** Opens the design anew, as it is stored now. */
  onReload: () => void
}

export function OpenedEditor(props: Props) {
  const { design, region, pages, isReadOnly, isGuest = false, accessToken, onReload } = props
  const { backHref = '/create/projects', nameEntries = [] } = props
  const { t } = useTranslation('editor')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const [session] = useState(() =>
    createEditingSession({ design, region, pages, isReadOnly, isGuest, userId, accessToken }),
  )
  const [name, setName] = useState(design.name)
  const [isRenaming, setRenaming] = useState(false)
  const [isShowingVersions, setShowingVersions] = useState(false)
  usePageTitle(name)
  useEffect(() => session.start(), [session])

  const rename = useMutation({
    mutationFn: (next: string) => renameProject(design.id, next),
    meta: { failureTitle: t('renameFailed', 'The design could not be renamed') },
    onMutate: setName,
    onSuccess: () => invalidateProjectQueries(queryClient),
    onError: () => setName(name),
  })
  const renaming = { label: t('projects:rename', 'Rename'), icon: Pencil, onSelect: () => setRenaming(true) }
  const versions = {
    label: t('projects:versions.title', 'Versions'),
    icon: History,
    onSelect: () => setShowingVersions(true),
  }
  const returnTo = (former: DesignPage[]) => {
    session.returnTo(former)
    showToast({
      title: t('versions.restored', 'The earlier version is back'),
      action: { label: t('common:undo', 'Undo'), onClick: session.editor.design.undo },
    })
  }
  const canManage = !isReadOnly && !isGuest
  const keepAsCopy = async (id: string) => {
    const own = isGuest ? { ...design, workspace_id: workspaceId, folder_id: null } : design
    const copyName = t('outdated.copyName', '{{name}}, my version', { name: design.name })
    await saveAsCopy({ id, name: copyName, design: own, open: session.editor.design })
    return `/create/editor?design=${id}`
  }
  const banner = (
    <SessionBanner
      documentId={design.id}
      session={session}
      isReadOnly={isReadOnly}
      onLoad={onReload}
      keepAsCopy={accessToken ? undefined : keepAsCopy}
      words={{
        changed: t('outdated.text', 'This design was saved elsewhere meanwhile. Your changes here are not saved.'),
        unchanged: t('outdated.clean', 'This design was saved elsewhere meanwhile.'),
      }}
    />
  )
  return (
    <>
      <CanvasEditor
        editor={session.editor}
        name={name}
        backHref={backHref}
        nameEntries={canManage ? [renaming, versions, ...nameEntries] : nameEntries}
        banner={banner}
      />
      <Suspense>
        {isShowingVersions && (
          <VersionsSheet design={design} onRestore={returnTo} onClose={() => setShowingVersions(false)} />
        )}
      </Suspense>
      {isRenaming && (
        <RenameDialog name={name} onRename={(next) => rename.mutate(next)} onClose={() => setRenaming(false)} />
      )}
    </>
  )
}
