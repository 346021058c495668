import { Suspense, useEffect, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { CanvasEditor } from '~/modules/canvas/editor/CanvasEditor'
import { preloadUsualPanel } from '~/modules/canvas/editor/panels/panels'
import { selectionActions } from '~/modules/canvas/editor/selectionActions'
import { DesignVersionsContext } from '~/modules/canvas/history/designVersions'
import { useTemplateMenu } from '~/modules/canvas/templates/useTemplateMenu'
import { saveAsCopy } from '~/modules/canvas/saving/designSaving'
import { useProjectInAddress } from '~/modules/create/services/projects/useProjectInAddress'
import { useOpenedProject } from '~/modules/create/services/projects/useOpenedProject'
import type { Design } from '~/shared/drawing/stored/design'
import type { DesignVersion } from '~/shared/editor/versions/versions'
import { readFormerDesign, readVersionPages } from '~/shared/editor/versions/versionsData'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { isBridgeAsked } from '~/shared/editor/bridge/isBridgeAsked'
import { useObservable } from '~/shared/editor/observable'
import { SessionBanner } from '~/shared/editor/saving/SessionBanner'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { createEditingSession } from './editingSession'

const DesignBridge = lazyPart(() => import('./DesignBridge').then((file) => file.DesignBridge))

type Props = {
  /** Null where there is nothing to go back to. */
  backHref?: string | null
  /** What the surroundings of the editor add to the menu of the name. */
  nameEntries?: MenuEntry[]
  design: Design
  region?: string
  pages: DesignPage[]
  /** Opened from this browser, without a connection. */
  isKept?: boolean
  /** Nothing of it is stored yet. */
  isNew?: boolean
  isReadOnly: boolean
  /** Was let in to this one design: may change its pages, but not what it is called or who sees it. */
  isGuest?: boolean
  /** Opens and saves the design where nobody is signed in. */
  accessToken?: string
  /** Opens the design anew, as it is stored now. */
  onReload: () => void
}

export function OpenedEditor(props: Props) {
  const { design, region, pages, isKept, isNew, isReadOnly, isGuest = false, accessToken, onReload } = props
  const { backHref = '/create/projects', nameEntries = [] } = props
  const { t } = useTranslation('editor')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const [session] = useState(() => {
    preloadUsualPanel(design.product_mode)
    const opened = { design, region, pages, isKept, isNew, isReadOnly, isGuest, userId, accessToken, onReload }
    return createEditingSession(opened)
  })
  useEffect(() => session.start(), [session])
  const { name, dialogs, ...opened } = useOpenedProject({
    project: design,
    canManage: !isReadOnly && !isGuest,
    readVersion: (version) => readFormerDesign(design, version),
    returnTo: session.returnTo,
    session,
    undo: session.editor.design.undo,
    beStored: session.editor.beStored,
    onVersions: () => session.editor.setLeftPanelTab('history'),
  })
  const isStored = useObservable(session.editor.isStored)
  const { id, workspace_id: ofWorkspace } = design
  // As the search calls whatever is drawn on pages.
  const kind = 'design'
  useProjectInAddress({ id, workspaceId: ofWorkspace, name, kind, isStored, session, parameter: 'design' })
  const versions = {
    read: (version: DesignVersion) => readVersionPages(design, version),
    restore: opened.restore,
  }
  const templates = useTemplateMenu(session.editor, name)
  const keepAsCopy = async (id: string) => {
    const own = isGuest ? { ...design, workspace_id: workspaceId, folder_id: null } : design
    const copyName = t('outdated.copyName', '{{name}}, my version', { name })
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
        changed: t('outdated.text', 'This design has been saved somewhere else. Your changes here are not saved.'),
        unchanged: t('outdated.clean', 'This design has been saved somewhere else.'),
      }}
    />
  )
  return (
    <>
      <DesignVersionsContext value={isReadOnly || isGuest ? undefined : versions}>
        <CanvasEditor
          editor={session.editor}
          name={name}
          backHref={backHref}
          nameEntries={[...opened.nameEntries, ...templates.entries, ...(isStored ? nameEntries : [])]}
          banner={banner}
        />
      </DesignVersionsContext>
      {dialogs}
      {templates.dialog}
      {isBridgeAsked() && (
        <Suspense>
          <DesignBridge editor={session.editor} actions={selectionActions(session.editor)} name={name} />
        </Suspense>
      )}
    </>
  )
}
