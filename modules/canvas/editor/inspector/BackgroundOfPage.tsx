import { updatePage } from '~/modules/canvas/commands/pages'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { backgroundSourcesOf, opensSource } from '~/modules/canvas/editor/permissions/pictureSources'
import { shownPicture } from '~/packages/core/files/shownPicture'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignPage, PageBackground } from '~/shared/drawing/page/designPage'
import { chooseFile } from '~/shared/files/chooseFile'
import { showToast } from '~/shared/ui/showToast'
import { FolderPictures } from './FolderPictures'
import { PageBackgroundField } from './PageBackgroundField'
import { usedColors } from './usedColors'

const mostUsed = 14

/** The ground of the open page, from wherever its template takes one. */
export function BackgroundOfPage({ page }: { page: DesignPage }) {
  const { t } = useTranslation('editor')
  const { design, designPermissions, storeMedia } = useCanvasEditor()
  const { id, background } = page
  const { sources, folders } = backgroundSourcesOf(design, page)
  const isFree = sources.includes('any')
  const canChange = designPermissions.canOnBackground(page)
  const paint = (next: PageBackground) => design.runLive(updatePage(id, { background: next }))
  /** Work that takes a while keeps what was done to the page meanwhile. */
  const setPicture = (imageSrc: string, imageStorageKey?: string) => {
    const now = design.store.page(id)?.background
    design.run(updatePage(id, { background: { ...now, type: 'image', imageSrc, imageStorageKey } }))
  }

  async function store(file: File): Promise<void> {
    const picture = await shownPicture(file)
    const stored = picture && (await storeMedia(picture).catch(() => null))
    if (stored) return setPicture(stored.url, stored.storageKey)
    const title = picture
      ? t('picture.notStored', 'The image could not be saved')
      : t('insertFile.broken', 'This image cannot be read')
    return showToast({ kind: 'error', title })
  }

  return (
    <>
      {isFree && (
        <PageBackgroundField
          background={background}
          disabled={!canChange}
          projectColors={usedColors(design.store.pages.get()).slice(0, mostUsed)}
          onUpdate={paint}
          onCommit={design.settle}
          onChoosePicture={() => opensSource(design, 'upload') && chooseFile('image/*', (file) => void store(file))}
        />
      )}
      {sources.includes('brand-assets') && (
        <FolderPictures
          folders={folders}
          current={background?.imageStorageKey ?? background?.imageSrc}
          disabled={!canChange}
          onPick={({ imageSrc, imageStorageKey }) => setPicture(imageSrc, imageStorageKey)}
        />
      )}
    </>
  )
}
