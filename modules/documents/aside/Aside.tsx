import { X } from 'lucide-react'
import { Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useInsertPictures } from '~/modules/documents/screen/useInsertPictures'
import { pictureKinds } from '~/shared/files/uploadDocumentImage'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useObservable } from '~/shared/editor/observable'
import { SectionErrorBoundary } from '~/shared/errors/SectionErrorBoundary'
import { IconButton } from '~/shared/ui/IconButton'
import { Sheet } from '~/shared/ui/Sheet'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { DocumentAdapter } from './DocumentAdapter'

const ImagesPanel = lazyWithRetry(() => import('~/modules/files/services/ImagesPanel').then((file) => file.ImagesPanel))
const VideosPanel = lazyWithRetry(() => import('~/shared/drawing/panels/VideosPanel').then((file) => file.VideosPanel))
const ElementsPanel = lazyWithRetry(() =>
  import('~/shared/drawing/panels/ElementsPanel').then((file) => file.ElementsPanel),
)

/** What can be placed in the text, in a column at its end; on phones in a sheet. */
export function Aside() {
  const { t } = useTranslation('editor')
  const { aside } = useDocumentEditor()
  const shown = useObservable(aside)
  const isNarrow = useMatchMedia('(max-width: 63.99rem)')
  if (!shown) return null
  const title = {
    images: t('panels.images', 'Images'),
    films: t('panels.videos', 'Videos'),
    elements: t('panels.elements', 'Elements'),
  }[shown]
  const close = () => aside.set(undefined)
  const content = (
    <SectionErrorBoundary key={shown} section={title}>
      <Suspense fallback={<Skeleton rows={5} size="panel" />}>
        <AsideContent shown={shown} />
      </Suspense>
    </SectionErrorBoundary>
  )
  if (isNarrow) {
    return (
      <Sheet side="bottom" isModal={false} title={title} onClose={close}>
        <div className="flex max-h-[45dvh] flex-col pt-3">{content}</div>
      </Sheet>
    )
  }
  return (
    <aside aria-label={title} className="flex w-80 shrink-0 flex-col border-s bg-card">
      <div className="flex h-12 shrink-0 items-center ps-4 pe-2">
        <h2 className="flex-1 text-sm font-semibold">{title}</h2>
        <IconButton size="sm" icon={X} label={t('panels.close', 'Close panel')} onClick={close} />
      </div>
      {content}
    </aside>
  )
}

function AsideContent({ shown }: { shown: 'images' | 'films' | 'elements' }) {
  const { workspace_id: workspaceId } = useDocumentEditor().project
  const insertPictures = useInsertPictures()
  return (
    <DocumentAdapter>
      {shown === 'images' ? (
        <ImagesPanel accept={Object.keys(pictureKinds).join()} onFiles={insertPictures} workspaceId={workspaceId} />
      ) : shown === 'films' ? (
        <VideosPanel workspaceId={workspaceId} />
      ) : (
        <ElementsPanel />
      )}
    </DocumentAdapter>
  )
}
