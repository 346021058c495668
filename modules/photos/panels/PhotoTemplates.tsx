import { addLayers } from '~/modules/photos/document/layerCommands'
import { layoutFields, photoLayouts } from '~/modules/photos/document/fields'
import type { PhotoContent } from '~/modules/photos/model/photoLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { LayoutTile } from '~/modules/photos/start/LayoutTile'
import { fitTemplate } from '~/modules/photos/templates/photoTemplates'
import { TemplateTiles } from '~/modules/photos/templates/TemplateTiles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'

/** Layouts of several fields, into which pictures are dropped. */
export function PhotoTemplates() {
  const { t } = useTranslation('photos')
  const { photo, run } = usePhotoEditor()
  const add = (layout: (typeof photoLayouts)[number]) => {
    const content = photo.content.get()
    const nameOf = (number: number) => t('field.name', 'Image {{number}}', { number })
    run({ ...addLayers(content, layoutFields(layout, content.width, content.height, nameOf)), chosen: new Set() })
    goOnAtStage()
  }
  const addTemplate = (template: PhotoContent) => {
    const content = photo.content.get()
    run({ ...addLayers(content, fitTemplate(template, content)), chosen: new Set() })
    goOnAtStage()
  }
  const { width, height } = photo.content.get()
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <p className="pb-3 text-sm text-muted-foreground">{t('templates.hint', 'Drop an image on each field')}</p>
      <ul className="grid grid-cols-3 gap-2">
        {photoLayouts.map((layout) => (
          <li key={layout.id}>
            <button
              type="button"
              aria-label={t('start.fields', '{{count}} images', { count: layout.cells.length })}
              onClick={() => add(layout)}
              className="w-full rounded-md border bg-card p-1 hover:bg-hover"
            >
              <LayoutTile layout={layout} isSelected={false} />
            </button>
          </li>
        ))}
      </ul>
      <TemplateTiles
        workspaceId={photo.workspaceId}
        size={{ width, height }}
        onTemplate={addTemplate}
        className="mt-4 columns-2 gap-2 [&>li]:mb-2 [&>li]:break-inside-avoid"
      />
    </div>
  )
}
