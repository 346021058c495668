import { Suspense, useEffect, useEffectEvent, useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import type { ProjectPlace } from '~/modules/create/services/access/ProjectGate'
import { useOpenedProject } from '~/modules/create/services/projects/useOpenedProject'
import { useProjectInAddress } from '~/modules/create/services/projects/useProjectInAddress'
import { saveAsProject } from '~/modules/create/services/store/saveAsProject'
import type { DesignVersion } from '~/shared/editor/versions/versions'
import { readVersion } from '~/shared/editor/versions/versionsData'
import { outlineOf } from '~/modules/documents/panels/outline'
import { asStoredBody } from '~/modules/documents/services/documentBody'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useProfile } from '~/packages/core/people/useProfile'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useObservable, usePart } from '~/shared/editor/observable'
import { SessionBanner } from '~/shared/editor/saving/SessionBanner'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { PhoneFrame } from '~/modules/documents/phone/PhoneFrame'
import { DocumentEditorContext } from './DocumentEditorContext'
import { DocumentFrame } from './DocumentFrame'
import { openDocument } from './openDocument'
import type { DocumentContent, StoredDocument } from './storedDocument'
import { usualPageSettings } from './usualPageSettings'

const MergeWizard = lazyPart(() => import('~/modules/documents/merge/MergeWizard').then((file) => file.MergeWizard))
const FormerText = lazyPart(() => import('~/modules/documents/services/FormerText').then((file) => file.FormerText))

/** From so many on, a document opens with the way to them. */
const chapters = 2

type Props = ProjectPlace & { stored: StoredDocument }

/** A version as it was stored. One without a text cannot be gone back to. */
async function readDocumentVersion(version: DesignVersion): Promise<DocumentContent> {
  return asStoredBody(await readVersion<unknown>(version), version.content_storage_key ?? '')
}

export function OpenedDocument({ stored, backHref, nameEntries, isReadOnly, isGuest, onReload }: Props) {
  const { t } = useTranslation('editor')
  const [search] = useSearchParams()
  const untitled = t('document.untitled', 'Untitled document')
  const { currentWorkspace } = useCurrentWorkspace()
  const [open] = useState(() => {
    const { body, isNew, store } = stored
    // Only here the workspace is surely known, and with it the paper on which a new document begins.
    const usual = (isNew || store) && { page_settings: usualPageSettings(currentWorkspace) }
    return openDocument({
      ...stored,
      body: { ...usual, ...body },
      isReadOnly,
      untitled,
      openComment: search.get('comment') ?? undefined,
    })
  })
  const { editor, session, naming } = open
  const { history, join } = open.together
  const shared = useObservable(open.together.shared)
  const userId = useUserId()
  const { profile } = useProfile(userId)
  const ownName = profile?.display_name ?? profile?.email ?? ''
  const { suggestAs } = open
  useEffect(() => suggestAs({ id: userId, name: ownName }), [suggestAs, userId, ownName])
  const isStored = useObservable(open.isStored)
  const isMerging = useObservable(open.isMerging)
  const folder_id = useObservable(open.folder)
  const project = useMemo(() => ({ ...stored.project, folder_id }), [stored.project, folder_id])
  const isPhone = useMatchMedia('(max-width: 47.99rem)')
  const { isKept } = stored
  useEffect(() => {
    const leave = session.start()
    void join().then(() => {
      // At once, so that the first letter somebody types is not lost.
      if (editor.isEditable && document.activeElement === document.body) editor.view.focus()
    })
    // What only this browser has is saved at once; without a connection the header says that it waits.
    if (isKept) void session.saveDocument('autosave')
    return leave
  }, [session, isKept, join, editor])

  // Opened anew, the document says what the person may still do with it.
  const reload = useEffectEvent(onReload)
  useEffect(() => shared?.isRefused.subscribe(() => reload()), [shared])

  const { name, rename, showVersions, dialogs, ...opened } = useOpenedProject<DocumentContent>({
    project,
    canManage: isStored && !isReadOnly && !isGuest,
    readVersion: readDocumentVersion,
    drawVersion: ({ content }) => <FormerText content={content} />,
    returnTo: open.returnTo,
    undo: history.undo,
    session,
    onRename: naming.setName,
  })

  const lastSavedAt = usePart(session.persistence.state, (state) => state.lastSavedAt)
  const followText = useEffectEvent(() => {
    const next = naming.next()
    if (next) rename(next)
  })
  useEffect(() => {
    if (lastSavedAt) followText()
  }, [lastSavedAt])

  const { id, workspace_id } = project
  useProjectInAddress({
    id,
    workspaceId: workspace_id,
    name,
    kind: 'document',
    isStored,
    session,
    isElsewhere: !!stored.store,
  })

  const [panel, showPanel] = useState(() => {
    const isSpacious = window.matchMedia('(min-width: 1280px)').matches
    return isSpacious && outlineOf(editor.state.doc).length > chapters ? 'outline' : undefined
  })
  const documentEditor = useMemo(
    () => ({
      ...open,
      project,
      name,
      storedAt: project.created_at ? Date.parse(project.updated_at) : undefined,
      isReadOnly,
      isGuest,
      panel,
      showPanel,
      showVersions,
    }),
    [open, project, name, isReadOnly, isGuest, panel, showVersions],
  )
  const keepAsCopy = async (id: string) => {
    const copyName = t('outdated.copyName', '{{name}}, my version', { name })
    await saveAsProject(id, copyName, project, open.read(), open.figures())
    return `/create/document-editor?id=${id}`
  }
  const Frame = isPhone ? PhoneFrame : DocumentFrame
  return (
    <DocumentEditorContext value={documentEditor}>
      <Frame
        backHref={backHref}
        nameEntries={[...opened.nameEntries, ...(isStored ? nameEntries : [])]}
        history={history}
        banner={
          // Before, nobody knows what is written together.
          shared !== undefined && (
            <SessionBanner
              documentId={project.id}
              session={session}
              isReadOnly={isReadOnly}
              onLoad={onReload}
              keepAsCopy={keepAsCopy}
            />
          )
        }
      />
      {dialogs}
      <Suspense>{isMerging && <MergeWizard onClose={() => open.isMerging.set(false)} />}</Suspense>
    </DocumentEditorContext>
  )
}
