import { useTranslation } from 'react-i18next'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import type { StoredPicture } from '~/modules/canvas/tools/insertFile'
import { useInsertFiles } from '~/modules/canvas/tools/useInsertFiles'
import { AssetLibrary } from '~/modules/create/services/panels/AssetLibrary'
import { useReplacing } from '~/modules/create/services/panels/useReplacing'
import { useCreatePersonalAsset } from '~/shared/brand/assets/useBrandAssets'
import { FileDrop } from '~/shared/ui/FileDrop'

/** Pictures from the device. They stay at hand for the person's next designs. */
export function UploadsPanel() {
  const { isGuest } = useCanvasEditor()
  return (
    <DesignAdapter>
      {isGuest ? (
        <div className="px-4 pb-4">
          <Upload />
        </div>
      ) : (
        <OwnFiles />
      )}
    </DesignAdapter>
  )
}

function Upload({ onStored }: { onStored?: (picture: StoredPicture) => void }) {
  const { t } = useTranslation('editor')
  const { uploads, insert, forget } = useInsertFiles(useCanvasEditor(), onStored)
  return (
    <FileDrop
      multiple
      hideLabel
      accept="image/*"
      label={t('uploads.label', 'Pictures from this device')}
      help={t('uploads.help', 'They are added to the page. You can also drop or paste them there.')}
      uploads={uploads}
      onFiles={(files) => void insert(files)}
      onRemove={forget}
    />
  )
}

function OwnFiles() {
  const { t } = useTranslation('editor')
  const { target, choice } = useReplacing('image')
  const keep = useCreatePersonalAsset({
    failureTitle: t('uploads.notKept', 'The picture is on the page, but could not be kept among your files'),
  })
  return (
    <>
      {choice}
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
        <Upload
          onStored={({ name, url, storageKey, mimeType, size }) =>
            keep.mutate({
              name,
              asset_class: 'image',
              file_url: url,
              mime_type: mimeType,
              file_size: size,
              data: { storageKey },
            })
          }
        />
        <h3 className="pt-5 pb-2 text-xs font-medium text-muted-foreground">{t('uploads.own', 'Your files')}</h3>
        <AssetLibrary
          source="personal"
          target={target}
          emptyHint={t('uploads.none', 'What you upload stays here for your next designs')}
        />
      </div>
    </>
  )
}
