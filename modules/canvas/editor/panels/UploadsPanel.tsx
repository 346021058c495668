import { useTranslation } from 'react-i18next'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useInsertFiles } from '~/modules/canvas/tools/useInsertFiles'
import { FileDrop } from '~/shared/ui/FileDrop'

export function UploadsPanel() {
  const { t } = useTranslation('editor')
  const { uploads, insert, forget } = useInsertFiles(useCanvasEditor())
  return (
    <div className="px-4 pb-4">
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
    </div>
  )
}
