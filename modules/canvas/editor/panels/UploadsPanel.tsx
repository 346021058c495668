import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import type { StoredPicture } from '~/modules/canvas/tools/insertFile'
import { useInsertFiles } from '~/modules/canvas/tools/useInsertFiles'
import { personalLists } from '~/modules/brand/services/usePersonalUpload'
import { FromDriveButton } from '~/modules/files/services/drives/FromDriveButton'
import { LibraryPictures } from '~/modules/files/services/LibraryPictures'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { AssetLibrary } from '~/shared/drawing/panels/AssetLibrary'
import { type MediaKind, useShownPart } from '~/shared/drawing/panels/mediaSearch'
import { YoutubeLink } from '~/shared/drawing/panels/YoutubeLink'
import { useObservable } from '~/shared/editor/observable'
import { FileDrop } from '~/shared/ui/FileDrop'
import { Tabs } from '~/shared/ui/Tabs'
import { keepPicture } from './keepPicture'
import { useOtherSources } from './useOtherSources'
import { useOwnUploads } from './useOwnUploads'

/** Pictures and films from the device. They stay at hand for the person's next designs. */
export function UploadsPanel() {
  const { isGuest } = useCanvasEditor()
  return (
    <DesignAdapter>
      {isGuest ? (
        <div className="px-4 pb-4">
          <GuestUpload />
        </div>
      ) : (
        <OwnFiles />
      )}
    </DesignAdapter>
  )
}

function GuestUpload() {
  const { t } = useTranslation('editor')
  const { insert, uploads, forget } = useInsertFiles(useCanvasEditor())
  return (
    <FileDrop
      multiple
      hideLabel
      accept="image/*"
      label={t('uploads.label', 'Images from this device')}
      help={t('uploads.help', 'They are added to the page. You can also drop or paste them there.')}
      uploads={uploads}
      onFiles={(files) => void insert(files)}
      onRemove={forget}
    />
  )
}

/** One picture lands on the page, too. Several wait among the others for their place. */
function OwnUpload() {
  const { t } = useTranslation('editor')
  const place = useAssetPlace()
  const queryClient = useQueryClient()
  const keepIt = useMutation({
    meta: {
      failureTitle: t('uploads.notKept', 'The image is on the page, but could not be saved to your files'),
    },
    // It waits by itself for a connection.
    networkMode: 'always',
    mutationFn: (picture: StoredPicture) => keepPicture(picture, place),
    onSuccess: () => Promise.all(personalLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] }))),
  })
  const inserting = useInsertFiles(useCanvasEditor())
  const keepAll = useOwnUploads()
  const take = (files: File[]) => {
    const isOnePicture = files.length === 1 && !files[0]?.type.startsWith('video/')
    if (isOnePicture) void inserting.insert(files, undefined, keepIt.mutate)
    else void keepAll(files)
  }
  const accept = 'image/*,video/*'
  return (
    <>
      <FileDrop
        multiple
        hideLabel
        accept={accept}
        label={t('uploads.fromDevice', 'Images and videos from this device')}
        help={t('uploads.ownHelp', 'A single image lands on the page at once. Several wait below.')}
        uploads={inserting.uploads}
        onFiles={take}
        onRemove={inserting.forget}
      />
      <FromDriveButton accept="image/*" onFiles={take} />
    </>
  )
}

function OwnFiles() {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { canUse } = useObservable(editor.design.permissions)
  const hasLibrary = useModuleAccess().canAccess('assets', 'view') && canUse('workspace')
  const others = useOtherSources('uploads')
  const tabs = [
    ...(canUse('personal')
      ? [
          { value: 'pictures' as const, label: t('uploads.pictures', 'Images') },
          { value: 'videos' as const, label: t('uploads.videos', 'Videos') },
        ]
      : []),
    ...(hasLibrary ? [{ value: 'library' as const, label: t('uploads.library', 'Workspace files') }] : []),
  ]
  const [wanted, setWanted] = useShownPart<MediaKind | 'library'>('pictures')
  const shown = tabs.find(({ value }) => value === wanted)?.value ?? tabs[0]?.value
  const { insert } = useInsertFiles(editor)
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      {canUse('upload') && <OwnUpload />}
      {shown && (
        <div className="pt-4 pb-3">
          {tabs.length > 1 && (
            <Tabs
              variant="segmented"
              label={t('panels.uploads', 'Uploads')}
              value={shown}
              onChange={setWanted}
              tabs={tabs}
            />
          )}
        </div>
      )}
      {shown === 'library' && (
        <LibraryPictures onChoose={(picture) => insert([picture], undefined, undefined, 'workspace')} />
      )}
      {(shown === 'pictures' || shown === 'videos') && (
        <AssetLibrary
          key={shown}
          source="personal"
          kind={shown}
          others={others}
          emptyHint={t('uploads.none', 'What you upload stays here for your next designs')}
        >
          {shown === 'videos' && (
            <div className="pb-3">
              <YoutubeLink />
            </div>
          )}
        </AssetLibrary>
      )}
    </div>
  )
}
