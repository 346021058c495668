/*
 * Shows the typefaces of the brand as a list, with the folders above it and the details of the
 * open one beside it. The open typeface lives in the address, so it survives a reload and can be
 * linked to, while the open dialog is plain state. Names come from several sources, but only a
 * family of the workspace's own has a row to edit, and that row is looked up by name. Dropped
 * files and the upload button lead to the same dialog; the button merely starts it without files.
 */
import { FolderPlus, Globe, Type, Upload } from 'lucide-react'
import { useState, type DragEvent } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { HubAside } from '~/modules/brand/hub/details/HubAside'
import { HubFrame } from '~/modules/brand/hub/HubFrame'
import { FolderDialog } from '~/modules/brand/hub/library/FolderDialog'
import { FolderPathBar } from '~/modules/brand/hub/library/FolderPathBar'
import { FolderTiles } from '~/modules/brand/hub/library/FolderTiles'
import { useFolder } from '~/modules/brand/hub/library/useFolder'
import { formatsOf, isFileAcceptedForClass } from '~/modules/brand/services/fileClasses'
import { useBrandAssetList } from '~/modules/brand/hub/useBrandAssetList'
import { type DroppedFile, droppedFiles } from '~/modules/files/services/upload/droppedFiles'
import { useTextFonts } from '~/shared/fonts/brandFonts'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { useMultiSelection } from '~/shared/ui/useMultiSelection'
import { FontDetails } from './FontDetails'
import { type FontFamily, nameOf } from './fontFamilies'
import { FontList } from './FontList'
import { FontUploadDialog } from './FontUploadDialog'
import { GoogleFontDialog } from './GoogleFontDialog'
import { useWorkspaceFontFamilies } from './useFontChanges'

/**
 * One value for all dialogs, so that no two are open at once. With 'web', a family in replaced
 * means that the chosen font takes its place; without it a font is added.
 */
type Asked = { ask: 'files'; files: File[] } | { ask: 'web'; replaced?: FontFamily } | { ask: 'folder' }

/** At the top every name that the brand has anywhere, in a folder the families that lie there. */
function useShownFamilies(own: FontFamily[] = [], folderId: string | null): string[] {
  const { data: kept = [] } = useBrandAssetList('font')
  const { data } = useTextFonts(useWorkspaceId())
  // In a folder neither the kits nor the list count, as only the workspace's own families carry a
  // folder_id.
  if (folderId) return own.filter(({ folder_id }) => folder_id === folderId).map(nameOf)
  const names = [...(data?.families ?? []), ...own.map(nameOf), ...kept.map(({ name }) => name)]
  // Names that differ only in case are shown once. A Map keeps the place of the first entry but
  // the value of the last, and the list is turned round before and after. So Inter, Lato, inter
  // becomes Lato, Inter: the first spelling at the last place.
  return [...new Map(names.toReversed().map((name) => [name.toLowerCase(), name])).values()].toReversed()
}

/** The typefaces of the brand: of its kits, of its list, and its own files in their folders. */
export function FontsSection() {
  const { t } = useTranslation('brand')
  const [params, setParams] = useSearchParams()
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const library = useFolder('font')
  const selection = useMultiSelection('fonts')
  const own = useWorkspaceFontFamilies()
  const families = useShownFamilies(own.data, library.folderId)
  const [asked, setAsked] = useState<Asked>()
  const [isOver, setOver] = useState(false)
  const openName = params.get('font')
  // Opening the first typeface adds a step to the browser's history; changing to another or
  // closing replaces that step, so that going back does not pass through each one looked at. It
  // also follows a replacement to the name of the new font.
  const show = (name: string | null) =>
    setParams(
      (before) => {
        if (name) before.set('font', name)
        else before.delete('font')
        return before
      },
      { replace: openName !== null },
    )
  // Sorts a drop into fonts, files to complain about, and files to pass over in silence. A folder
  // with Inter.ttf and a licence text gives the font without a message. The same text is reported
  // if it was dropped loose, or if the drop held no font at all.
  const take = (dropped: DroppedFile[]) => {
    const accepted = dropped.map(({ file }) => file).filter((file) => isFileAcceptedForClass(file, 'font'))
    // In folders of fonts lie their licences and samples, too.
    const refused = dropped
      .filter(({ file, relativePath }) => !accepted.includes(file) && !(relativePath && accepted.length > 0))
      .map(({ file }) => file)
    if (refused.length > 0) {
      const title = t(
        'brandHub.filesRejectedWrongType',
        'Some files were skipped — only {{formats}} are allowed here. Rejected: {{names}}',
        { formats: formatsOf('font'), names: refused.map(({ name }) => name).join(', ') },
      )
      showToast({ kind: 'error', title })
    }
    // Runs even if some files were refused, so one wrong file does not hold up the others.
    if (accepted.length > 0) setAsked({ ask: 'files', files: accepted })
  }
  // Dragged text or links do not count, and neither does anything while a dialog is open. The
  // types are tested because the browser does not reveal the files themselves until they are
  // dropped.
  const mayDrop = (event: DragEvent) => canEdit && !asked && event.dataTransfer.types.includes('Files')
  const upload = () => setAsked({ ask: 'files', files: [] })
  // Searched among all own families, whatever folder is open, and without regard to case. It stays
  // undefined for a name that only a kit or the list has, and the details then show neither menu
  // nor tags.
  const openFamily = own.data?.find((one) => nameOf(one).toLowerCase() === openName?.toLowerCase())
  const close = () => setAsked(undefined)
  return (
    <HubFrame
      section="fonts"
      actions={
        canEdit && (
          <>
            <IconButton
              icon={FolderPlus}
              label={t('folder.new', 'New folder')}
              onClick={() => setAsked({ ask: 'folder' })}
            />
            <IconButton
              icon={Globe}
              label={t('fonts.addWeb', 'Add a web font')}
              onClick={() => setAsked({ ask: 'web' })}
            />
            <HeaderButton icon={Upload} label={t('fonts.upload', 'Upload fonts')} onClick={upload} />
          </>
        )
      }
    >
      <div className="flex min-h-0 flex-1">
        <div className="flex min-w-0 flex-1 flex-col">
          {library.path.length > 0 && (
            <FilterBar>
              <FolderPathBar section="fonts" path={library.path} />
            </FilterBar>
          )}
          {/* The button does the same for whoever cannot drop. */}
          {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions */}
          <div
            onDragOver={(event) => {
              if (!mayDrop(event)) return
              // Without this the browser does not accept a drop here, and onDrop would not be
              // called.
              event.preventDefault()
              // Taken back when the pointer leaves the area as a whole; moving onto something
              // inside it also fires a leave event, which is why that one tests where the pointer
              // goes.
              setOver(true)
            }}
            onDragLeave={(event) => !event.currentTarget.contains(event.relatedTarget as Node | null) && setOver(false)}
            onDrop={(event) => {
              // Comes before the test, so that the highlight goes even when the drop is turned
              // down.
              setOver(false)
              if (!mayDrop(event)) return
              // Keeps the browser from opening the dropped file in place of the page.
              event.preventDefault()
              // Called within the event itself, since the browser empties the transfer once the
              // handler is done. Only the result is waited for.
              void droppedFiles(event.dataTransfer).then(take)
            }}
            className={classes(
              'min-h-0 flex-1 overflow-y-auto px-4 pt-4 pb-24 md:px-6',
              isOver && 'bg-primary-soft outline-2 -outline-offset-8 outline-primary outline-dashed',
            )}
          >
            {library.subfolders.length > 0 && (
              <FolderTiles
                {...{ library, selection }}
                section="fonts"
                assetClass="font"
                shownIds={library.subfolders.map(({ id }) => id)}
              />
            )}
            <QueryView query={own} errorTitle={t('fonts.failed', 'The fonts could not be loaded')}>
              {() =>
                families.length > 0 ? (
                  <FontList {...{ families, openName, canEdit }} onOpen={show} />
                ) : (
                  <EmptyState
                    icon={Type}
                    title={t('fonts.none', 'No fonts yet')}
                    text={t('fonts.noneText', 'Fonts that you add to a kit appear here')}
                    actions={canEdit && <Button onClick={upload}>{t('fonts.upload', 'Upload fonts')}</Button>}
                  />
                )
              }
            </QueryView>
          </div>
        </div>
        {openName && (
          <HubAside title={openName} onClose={() => show(null)}>
            <FontDetails
              key={openName}
              name={openName}
              family={openFamily}
              canEdit={canEdit}
              onUpload={upload}
              onReplace={() => setAsked({ ask: 'web', replaced: openFamily })}
              onGone={() => show(null)}
            />
          </HubAside>
        )}
      </div>
      {asked?.ask === 'files' && <FontUploadDialog files={asked.files} folderId={library.folderId} onClose={close} />}
      {asked?.ask === 'web' && (
        <GoogleFontDialog
          replaced={asked.replaced}
          folderId={library.folderId}
          onDone={(name) => asked.replaced && show(name)}
          onClose={close}
        />
      )}
      {asked?.ask === 'folder' && (
        <FolderDialog
          parentId={library.folderId}
          assetClass="font"
          isInPrivate={library.isPrivate(library.folderId)}
          onClose={close}
        />
      )}
    </HubFrame>
  )
}
