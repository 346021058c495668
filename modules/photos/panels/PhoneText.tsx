import { PencilLine, Plus } from 'lucide-react'
import { TextFields } from '~/modules/photos/inspector/TextFields'
import { isLocked } from '~/modules/photos/model/layerTree'
import { useChosenLayers, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { beginText, writeIn } from '~/modules/photos/text/placeText'
import { toPhoto } from '~/modules/photos/stage/view'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'

/** The chosen text, or the way to a new one. */
export function PhoneText() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { photo, view, middle } = editor
  const { layers } = useObservable(photo.content)
  const [layer] = useChosenLayers()
  const { textData } = layer ?? {}
  const begin = () => {
    const { x, y } = middle()
    beginText(editor, toPhoto(view.get(), { x: x / 2, y }))
  }
  return (
    <div className="min-h-0 flex-1 overflow-y-auto">
      <div className="flex gap-2 px-4 pb-3">
        {layer && textData && (
          <Button size="sm" variant="secondary" icon={PencilLine} onClick={() => writeIn(editor, layer.id)}>
            {t('text.write', 'Write')}
          </Button>
        )}
        <Button size="sm" variant="secondary" icon={Plus} onClick={begin}>
          {t('text.add', 'New text')}
        </Button>
      </div>
      {layer && textData && (
        <TextFields layer={layer} textData={textData} isOff={photo.isReadOnly || isLocked(layers, layer.id)} />
      )}
    </div>
  )
}
