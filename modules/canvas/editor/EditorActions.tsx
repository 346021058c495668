/*
 * Lays out the controls that concern the design as a whole, each behind its own condition: the
 * kind of design, read-only state, guest, account, or a shared session. The conditions come from
 * the editor context, and only the open preview is kept as state here. Parts loaded on demand sit
 * in separate Suspense boundaries, so that one still loading does not blank its neighbours. The
 * share button gets the design's identity, its saving and its permissions as props.
 */
import { Play } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { asProjectKind } from '~/shared/editor/projects/projectKinds'
import { ShareButton } from '~/modules/create/services/projects/ShareButton'
import { TemplateState } from '~/modules/canvas/templates/TemplateState'
import { useCanvasEditor } from './CanvasEditorContext'
import { PagePreview } from './PagePreview'

const Colleagues = lazyPart(() => import('~/shared/editor/together/Colleagues').then((file) => file.Colleagues))
/**
 * Until this has loaded, an empty span of the same row holds a place for it, so that the buttons
 * after it move less.
 */
const CommentsButton = lazyPart(() =>
  import('~/modules/canvas/comments/CommentsButton').then((file) => file.CommentsButton),
)

const BoardTimer = lazyPart(() => import('~/modules/canvas/whiteboard/BoardTimer').then((file) => file.BoardTimer))

/**
 * The bar itself decides nothing about exporting: without `onExport` there is no export button.
 */
type Props = {
  name: string
  /** Where there is room for a button; elsewhere they stand behind the name. */
  onExport?: () => void
}

/** What is done with the whole design, at the end of the top bar. */
export function EditorActions({ name, onExport }: Props) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design, designId, designPermissions, hasAccount, isGuest, isWhiteboard } = editor
  const { productMode, folderId, saveDocument, keepPicture, together } = editor
  // `together` is observed and not just read, so the colleagues appear and go as soon as its value
  // is set or emptied.
  const shared = useObservable(together)
  // The preview is mounted only while this is true. Each opening therefore starts afresh from the
  // page that is open in the editor at that time.
  const [isPreviewing, setPreviewing] = useState(false)
  return (
    <>
      {isWhiteboard && (
        <Suspense>
          <BoardTimer />
        </Suspense>
      )}
      {shared && (
        <Suspense>
          <Colleagues shared={shared} />
        </Suspense>
      )}
      {hasAccount && (
        <Suspense fallback={<span className="size-8" />}>
          <CommentsButton />
        </Suspense>
      )}
      {!isWhiteboard && (
        <IconButton
          icon={Play}
          label={productMode === 'presentation' ? t('topBar.present', 'Present') : t('topBar.preview', 'Preview')}
          onClick={() => setPreviewing(true)}
        />
      )}
      {design.projectType === 'template' && !design.isReadOnly && !isGuest && <TemplateState />}
      {onExport && <Button onClick={onExport}>{t('canvasStyleEditor.export', 'Export')}</Button>}
      {!design.isReadOnly && !isGuest && (
        <ShareButton
          project={{ id: designId, name, kind: asProjectKind(productMode), folder_id: folderId }}
          saving={{ persistence: design.persistence, saveDocument }}
          canShare={designPermissions.canShare}
          needsApproval={designPermissions.shareRequiresApproval}
          commitInteraction={design.commitInteraction}
          onAsk={() => void keepPicture()}
        />
      )}
      {isPreviewing && <PagePreview onClose={() => setPreviewing(false)} />}
    </>
  )
}
