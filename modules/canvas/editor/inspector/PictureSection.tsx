/*
 * Gathers what can be done with a chosen picture: replacing it, removing or refining its
 * background, zooming within its frame and filtering it. The first element decides what is
 * offered, while replacing, zooming and filtering are given all of them. A running removal is read
 * from the shared removals map by the element's id, and its progress takes the place of the
 * buttons until the entry is gone. An empty clip frame gets nothing but the way to put a picture
 * in.
 */
import { Brush, Scissors } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { removals, removeBackground } from '~/modules/canvas/tools/backgroundRemoval'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useExperienceMode } from '~/modules/canvas/experience/useExperienceMode'
import { pictureSourcesOf } from '~/modules/canvas/editor/permissions/pictureSources'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { usePart } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import { ElementNumber } from './ElementNumber'
import { FilterPresetsPanel } from './FilterPresetsPanel'
import { InspectorSection } from './InspectorSection'
import { ReplacePicture } from './ReplacePicture'
import { useElementChange } from './useElementChange'

/** What can be done with the picture itself. */
export function PictureSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  // Asked for a change of the source, as removing or refining the background depends on it.
  // Filters are asked for apart, so one may be allowed without the other.
  const { canChange } = useElementChange(elements, { imageSrc: undefined })
  const look = useElementChange(elements, { imageFilters: undefined })
  const { isBeginner } = useExperienceMode()
  const [element] = elements
  // The hooks below run before the check for a missing element, so there has to be an id even
  // then.
  const id = element?.id ?? ''
  // Picks out the removal of this one element; those of other pictures may run at the same time
  // and are not shown here.
  const removal = usePart(removals, (all) => all.get(id))
  const words = removal && t(removal.text.key, removal.text.english)
  // Placed after the hooks, so that their order stays the same when the selection empties.
  if (!element || editor.design.isReadOnly) return null
  // Zoom, filters and background tools would have nothing to work on in a frame without a picture.
  if (element.type === 'clip-frame' && !element.imageSrc && !element.src) {
    return (
      <InspectorSection title={t('photo.title', 'Image')}>
        <ReplacePicture elements={elements} />
      </InspectorSection>
    )
  }
  const hasPicture = !!(element.imageSrc ?? element.src)
  // A picture without its background is another one than the template offers.
  const isFree = pictureSourcesOf(editor.design, element).sources.includes('any')
  // Zoom reads 100 unless the crop is enabled. Writing it enables the crop, and the old fields are
  // carried over only if it was enabled before, so leftovers of a crop that was switched off do
  // not come back. A crop with usePixelOffset on the first element locks the field. Progress wants
  // a share of one, so 45 percent becomes 0.45, and an unknown percent is passed on as undefined.
  return (
    <InspectorSection title={t('photo.title', 'Image')}>
      <ReplacePicture elements={elements} />
      {removal && words ? (
        <div className="grid gap-2">
          <div className="flex items-center gap-2 text-sm">
            <output className="min-w-0 flex-1 truncate">{words}</output>
            <Button size="sm" variant="ghost" loading={false} onClick={removal.cancel}>
              {t('background.cancel', 'Cancel')}
            </Button>
          </div>
          <Progress label={words} value={removal.percent === undefined ? undefined : removal.percent / 100} />
        </div>
      ) : (
        isFree && (
          <div className="flex flex-wrap gap-2 [&>*]:flex-auto">
            <Button
              size="sm"
              variant="soft"
              icon={Scissors}
              disabled={!canChange}
              onClick={() => void removeBackground(editor, id)}
            >
              {t('background.remove', 'Remove background')}
            </Button>
            {hasPicture && (
              <Button
                size="sm"
                variant="soft"
                icon={Brush}
                disabled={!canChange}
                onClick={() => editor.design.update({ refiningId: id })}
              >
                {t('background.refine', 'Refine')}
              </Button>
            )}
          </div>
        )
      )}
      <ElementNumber
        label={t('photo.zoom', 'Zoom in frame')}
        unit="%"
        min={100}
        max={800}
        decimals={0}
        elements={elements}
        disabled={!editor.design.may(id, 'crop') || element.imageCrop?.usePixelOffset}
        read={({ imageCrop: crop }) => (crop?.enabled ? (crop.scale ?? 100) : 100)}
        write={(scale, { imageCrop: crop }) => ({ imageCrop: { ...(crop?.enabled && crop), enabled: true, scale } })}
      />
      <p className="text-xs text-muted-foreground">
        {t('photo.cropHint', 'Double-click the image to move it within its frame')}
      </p>
      <FilterPresetsPanel element={element} beginner={isBeginner} disabled={!look.canChange} onChange={look.change} />
    </InspectorSection>
  )
}
