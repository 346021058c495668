import { type ReactNode, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { TemplateStatus } from '~/modules/create/services/projects/TemplateStatus'
import { ShareButton } from '~/modules/create/services/projects/ShareButton'
import { Aside } from '~/modules/documents/aside/Aside'
import { CommentsButton } from '~/modules/documents/comments/CommentsButton'
import { ExportButton } from '~/modules/documents/export/ExportButton'
import { ExportStatus } from '~/modules/documents/export/ExportStatus'
import { panels } from '~/modules/documents/panels/panels'
import { Ribbon } from '~/modules/documents/ribbon/Ribbon'
import { ribbonHelp } from '~/modules/documents/ribbon/ribbonHelp'
import { SavedLabel } from '~/modules/documents/status/SavedLabel'
import { StatusBar } from '~/modules/documents/status/StatusBar'
import { ModeMenu } from '~/modules/documents/suggestions/ModeMenu'
import { Company } from '~/modules/documents/together/Company'
import { Immersion } from '~/modules/documents/view/Immersion'
import { leadsToProjects } from '~/shared/editor/frame/BackLink'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import type { EditorHistory } from '~/shared/editor/history/editorHistory'
import { useObservable } from '~/shared/editor/observable'
import { Tag } from '~/shared/ui/Tag'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useDocumentEditor } from './DocumentEditorContext'
import { DocumentStage } from './DocumentStage'

export type DocumentFrameProps = {
  backHref: string
  /** The menu of the name. */
  nameEntries: MenuEntry[]
  history: EditorHistory
  banner: ReactNode
}

/** The screen on which a document is written, with its pages. */
export function DocumentFrame({ banner, ...topBar }: DocumentFrameProps) {
  const { project, name, storedAt, session, keepPicture, isStored, isReadOnly, isGuest, mode, panel, showPanel } =
    useDocumentEditor()
  const isWriting = useObservable(mode) !== 'viewing'
  const isThere = useObservable(isStored)
  const offersExport = project.can_export !== false
  const isTemplate = project.book_type === 'template'
  const { t } = useTranslation('editor')
  const [percent, setPercent] = useState(100)
  return (
    <EditorFrame
      {...topBar}
      backLabel={leadsToProjects(topBar.backHref) ? t('header.goToProjects', 'Go to projects') : undefined}
      name={name}
      saving={isReadOnly ? undefined : session}
      savedState={<SavedLabel session={session} storedAt={storedAt} isPersonal={!project.folder_id && !isTemplate} />}
      banner={banner}
      band={isWriting && <Ribbon />}
      help={isWriting ? ribbonHelp : undefined}
      statusBar={<StatusBar zoom={percent} onZoomChange={setPercent} />}
      actions={
        <>
          <Company />
          {offersExport && <ExportButton />}
          {isThere && <CommentsButton />}
          {!isReadOnly && (
            <>
              <ModeMenu />
              {isTemplate && <Tag>{t('projects:kinds.template', 'Template')}</Tag>}
              {isTemplate && !isGuest && (
                <TemplateStatus id={project.id} kind="document" saving={session} keepPicture={keepPicture} />
              )}
              {!isGuest && !isTemplate && (
                <ShareButton project={{ ...project, name, kind: 'document' }} saving={session} />
              )}
            </>
          )}
        </>
      }
      panels={panels}
      panel={panel}
      onPanel={showPanel}
      keys={[{ keys: '⌘F', run: () => showPanel('find'), isAlways: true }]}
    >
      <Immersion>
        <DocumentStage zoom={percent / 100} />
        <ExportStatus />
      </Immersion>
      {isWriting && <Aside />}
    </EditorFrame>
  )
}
