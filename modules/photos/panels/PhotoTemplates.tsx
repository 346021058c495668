import { addLayers } from '~/modules/photos/document/layerCommands'
import { layoutFields, photoLayouts } from '~/modules/photos/document/fields'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { LayoutTile } from '~/modules/photos/start/LayoutTile'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** Layouts of several fields, into which pictures are dropped. */
export function PhotoTemplates() {
  const { t } = useTranslation('photos')
  const { photo, run } = usePhotoEditor()
  const add = (layout: (typeof photoLayouts)[number]) => {
    const content = photo.content.get()
    const nameOf = (number: number) => t('field.name', 'Picture {{number}}', { number })
    run({ ...addLayers(content, layoutFields(layout, content.width, content.height, nameOf)), chosen: new Set() })
  }
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <p className="pb-3 text-sm text-muted-foreground">{t('templates.hint', 'Drop a picture on each field')}</p>
      <ul className="grid grid-cols-3 gap-2">
        {photoLayouts.map((layout) => (
          <li key={layout.id}>
            <button
              type="button"
              aria-label={t('start.fields', '{{count}} pictures', { count: layout.cells.length })}
              onClick={() => add(layout)}
              className="w-full rounded-md border bg-card p-1 hover:bg-hover"
            >
              <LayoutTile layout={layout} isSelected={false} />
            </button>
          </li>
        ))}
      </ul>
    </div>
  )
}
