import { useState } from 'react'
import { SourceGate } from './SourceGate'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import type { StoredPicture } from '~/modules/canvas/tools/insertFile'
import { useInsertFiles } from '~/modules/canvas/tools/useInsertFiles'
import { AssetLibrary } from '~/shared/drawing/panels/AssetLibrary'
import { FromDriveButton } from '~/modules/files/services/drives/FromDriveButton'
import { LibraryPictures } from '~/modules/files/services/LibraryPictures'
import { useReplacing } from '~/shared/drawing/panels/useReplacing'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useCreatePersonalAsset } from '~/shared/brand/assets/useBrandAssets'
import { FileDrop } from '~/shared/ui/FileDrop'
import { Tabs } from '~/shared/ui/Tabs'

/** Pictures from the device. They stay at hand for the person's next designs. */
export function UploadsPanel() {
  const { isGuest } = useCanvasEditor()
  return (
    <DesignAdapter>
      {isGuest ? (
        <div className="px-4 pb-4">
          <SourceGate source="upload">
            <GuestUpload />
          </SourceGate>
        </div>
      ) : (
        <OwnFiles />
      )}
    </DesignAdapter>
  )
}

type UploadProps = Pick<ReturnType<typeof useInsertFiles>, 'uploads' | 'forget'> & { onFiles: (files: File[]) => void }

function Upload({ uploads, forget, onFiles }: UploadProps) {
  const { t } = useTranslation('editor')
  return (
    <FileDrop
      multiple
      hideLabel
      accept="image/*"
      label={t('uploads.label', 'Pictures from this device')}
      help={t('uploads.help', 'They are added to the page. You can also drop or paste them there.')}
      uploads={uploads}
      onFiles={onFiles}
      onRemove={forget}
    />
  )
}

function GuestUpload() {
  const { insert, ...inserting } = useInsertFiles(useCanvasEditor())
  return <Upload {...inserting} onFiles={(files) => void insert(files)} />
}

function OwnFiles() {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const hasLibrary = useModuleAccess().canAccess('assets', 'view')
  const [source, setSource] = useState<'own' | 'library'>('own')
  const { target, choice } = useReplacing('image')
  const keep = useCreatePersonalAsset({
    failureTitle: t('uploads.notKept', 'The picture is on the page, but could not be kept among your files'),
  })
  const keepPicture = ({ name, url, storageKey, mimeType, size }: StoredPicture) =>
    keep.mutate({
      name,
      asset_class: 'image',
      file_url: url,
      mime_type: mimeType,
      file_size: size,
      data: { storageKey },
    })
  const { insert, ...inserting } = useInsertFiles(editor)
  return (
    <>
      {source === 'own' && choice}
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
        <SourceGate source="upload">
          <Upload {...inserting} onFiles={(files) => void insert(files, undefined, keepPicture)} />
          <FromDriveButton accept="image/*" onFiles={(files) => void insert(files, undefined, keepPicture)} />
        </SourceGate>
        <div className="pt-4 pb-3">
          {hasLibrary && (
            <Tabs
              variant="segmented"
              label={t('panels.uploads', 'Uploads')}
              value={source}
              onChange={setSource}
              tabs={[
                { value: 'own', label: t('uploads.own', 'Your files') },
                { value: 'library', label: t('uploads.library', 'Workspace files') },
              ]}
            />
          )}
        </div>
        {source === 'library' ? (
          <SourceGate source="workspace">
            <LibraryPictures onChoose={(picture) => insert([picture], undefined, undefined, 'workspace')} />
          </SourceGate>
        ) : (
          <SourceGate source="personal">
            <AssetLibrary
              source="personal"
              target={target}
              emptyHint={t('uploads.none', 'What you upload stays here for your next designs')}
            />
          </SourceGate>
        )}
      </div>
    </>
  )
}
