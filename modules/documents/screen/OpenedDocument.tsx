import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import type { ProjectPlace } from '~/modules/create/services/access/OpenProject'
import { ShareButton } from '~/modules/create/services/projects/ShareButton'
import { useOpenedProject } from '~/modules/create/services/projects/useOpenedProject'
import { saveAsProject } from '~/modules/create/services/store/saveAsProject'
import { readVersion } from '~/modules/create/services/versions/versionsData'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import { useObservable, usePart } from '~/shared/editor/observable'
import { SessionBanner } from '~/shared/editor/saving/SessionBanner'
import { textHistoryOf } from '~/shared/writing/editor/textState'
import { DocumentStage } from './DocumentStage'
import { openDocument } from './openDocument'
import type { DocumentContent, StoredDocument } from './storedDocument'

type Props = ProjectPlace & { stored: StoredDocument }

export function OpenedDocument({ stored, backHref, nameEntries, isReadOnly, isGuest, onReload }: Props) {
  const { t } = useTranslation('editor')
  const { project } = stored
  const navigate = useNavigate()
  const untitled = t('document.untitled', 'Untitled document')
  const [open] = useState(() => openDocument({ ...stored, isReadOnly, untitled }))
  const { editor, session, naming } = open
  const [history] = useState(() => textHistoryOf(editor))
  const isStored = useObservable(open.isStored)
  const canManage = isStored && !isReadOnly && !isGuest
  useEffect(() => session.start(), [session])

  const { name, rename, dialogs, ...opened } = useOpenedProject<DocumentContent>({
    project,
    canManage,
    readVersion,
    returnTo: open.returnTo,
    undo: history.undo,
    onRename: naming.setName,
  })

  // The address names a new document as soon as there is something in it, so that a reload finds it.
  const isBegun = usePart(session.persistence.state, ({ lastChangedAt }) => lastChangedAt !== undefined)
  const nameAddress = useEffectEvent(() => {
    if (!isStored) void navigate(`?id=${project.id}`, { replace: true })
  })
  useEffect(() => {
    if (isBegun) nameAddress()
  }, [isBegun])
  const lastSavedAt = usePart(session.persistence.state, (state) => state.lastSavedAt)
  const followText = useEffectEvent(() => {
    const next = naming.next()
    if (next) rename(next)
  })
  useEffect(() => {
    if (lastSavedAt) followText()
  }, [lastSavedAt])

  const keepAsCopy = async (id: string) => {
    const copyName = t('outdated.copyName', '{{name}}, my version', { name })
    await saveAsProject(id, copyName, project, open.read(), open.figures())
    return `/create/document-editor?id=${id}`
  }
  return (
    <>
      <EditorFrame
        name={name}
        {...opened}
        nameEntries={[...opened.nameEntries, ...(isStored ? nameEntries : [])]}
        backHref={backHref}
        saving={isReadOnly ? undefined : session}
        history={history}
        banner={
          <SessionBanner
            documentId={project.id}
            session={session}
            isReadOnly={isReadOnly}
            onLoad={onReload}
            keepAsCopy={keepAsCopy}
          />
        }
        actions={
          !isReadOnly && !isGuest && <ShareButton project={{ ...project, name, kind: 'document' }} saving={session} />
        }
        panels={[]}
        onPanel={() => undefined}
      >
        <DocumentStage open={open} name={name} zoom={1} />
      </EditorFrame>
      {dialogs}
    </>
  )
}
