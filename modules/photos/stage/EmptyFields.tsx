import { ImagePlus } from 'lucide-react'
import { fieldsOf, fillField } from '~/modules/photos/document/fields'
import { turnedCorners } from '~/modules/photos/model/turned'
import { pictureTypes, readPicture } from '~/modules/photos/pixels/readPicture'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { chooseFile } from '~/shared/files/chooseFile'
import { toStage } from './view'

/** Where pictures are still to come. */
export function EmptyFields() {
  const { t } = useTranslation('photos')
  const { photo, view, run } = usePhotoEditor()
  const content = useObservable(photo.content)
  const shown = useObservable(view)
  const fill = (id: string) =>
    chooseFile(pictureTypes, (file) => {
      void readPicture(file, photo.workspaceId).then(
        (picture) => picture && run(fillField(photo.content.get(), id, picture)),
      )
    })
  return fieldsOf(content).map(({ id, bounds, rotation, warpCorners, name }) => {
    const { x, y, width, height } = toStage(shown, bounds)
    const corners = (warpCorners ?? turnedCorners(bounds, rotation)).map(([left, top]) => {
      const corner = toStage(shown, { x: left, y: top, width: 0, height: 0 })
      return `${corner.x - x},${corner.y - y}`
    })
    return (
      <div
        key={id}
        className="pointer-events-none absolute flex items-center justify-center"
        style={{ left: x, top: y, width, height }}
      >
        {/* Only a hint of grey: what was placed above it is seen through it. */}
        <svg className="absolute inset-0 size-full overflow-visible">
          <polygon
            points={corners.join(' ')}
            strokeDasharray="4 3"
            className="fill-foreground/5 stroke-subtle-foreground/60"
          />
        </svg>
        {!photo.isReadOnly && (
          <button
            type="button"
            aria-label={t('field.fill', 'Choose an image for {{name}}', { name })}
            onPointerDown={(event) => event.stopPropagation()}
            onClick={() => fill(id)}
            className="pointer-events-auto relative flex size-10 items-center justify-center rounded-full bg-card text-muted-foreground shadow-sm hover:text-foreground"
          >
            <ImagePlus size={18} aria-hidden />
          </button>
        )}
      </div>
    )
  })
}
