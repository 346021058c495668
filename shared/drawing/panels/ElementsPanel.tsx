import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useEditorAdapter } from './editorAdapter'
import { ShapeGrid } from '~/shared/drawing/elements/shape/ShapeGrid'
import { shapeColor, shapePath } from '~/shared/drawing/elements/shape/shapePaths'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { SearchField } from '~/shared/ui/SearchField'
import { Skeleton } from '~/shared/ui/Skeleton'

/** More than the rest of the panel weighs. */
const IconGroups = lazyPart(() => import('./IconGroups').then((file) => file.IconGroups))

const side = 120

/** Shapes and icons, to be placed in whatever is open. */
export function ElementsPanel() {
  const { t } = useTranslation('editor')
  const adapter = useEditorAdapter()
  const [search, setSearch] = useState('')
  const wanted = search.trim().toLowerCase()
  const addShape = (shape: string, name: string) => {
    adapter.addElement?.('svg-path', {
      svgPathData: shapePath(shape, side, side),
      width: side,
      height: side,
      fill: shapeColor,
      name,
    })
  }
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <SearchField size="sm" label={t('icons.search', 'Search icons')} value={search} onChange={setSearch} />
      {!wanted && (
        <section>
          <h3 className="pt-4 pb-2 text-xs font-medium text-muted-foreground">{t('elements.shapes', 'Shapes')}</h3>
          <div className="grid grid-cols-5 gap-1">
            <ShapeGrid onChoose={addShape} />
          </div>
        </section>
      )}
      <Suspense fallback={<Skeleton rows={6} size="panel" />}>
        <IconGroups wanted={wanted} />
      </Suspense>
    </div>
  )
}
