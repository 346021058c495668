/*
 * Lists the shapes and puts one into the film by click or by drag. Both ways end in `add`, which
 * builds a clip from the film as it is at that moment, lays it over the others and runs the
 * change.
 */
import { addOver, shapeClip } from '~/modules/videos/model/addCommands'
import { shapeClipPath, shapeTypes } from '~/modules/videos/playing/shapes'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import type { TimelinePlace } from '~/modules/videos/screen/useTakeFiles'
import { useTrackNames } from '~/modules/videos/screen/useTrackNames'
import { shapeNames } from './shapeNames'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { carry } from '~/shared/drawing/panels/carrying'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'
import { Tooltip } from '~/shared/ui/Tooltip'

/** Shapes, which can also hold a film or a picture. */
export function ElementsPanel() {
  const { t } = useTranslation('videos')
  const { content, player, workspaceId, run } = useFilmEditor()
  const { data: swatches } = useBrandSwatches(workspaceId)
  const tracks = useTrackNames()
  return (
    <div className="grid grid-cols-3 gap-2 px-4 pb-4">
      {shapeTypes.map((shape) => {
        const name = t(shapeNames[shape].key, shapeNames[shape].english)
        // A click passes no place, so the clip starts at the playhead; a drop may bring a time of
        // its own. The default is worked out on each call and not when the panel is drawn.
        const add = ({ at = player.time.get() }: TimelinePlace = {}) => {
          const film = content.get()
          // The first colour of the brand fills the shape. Until the swatches have come, or where
          // there are none, it is white.
          const clip = shapeClip(shape, name, swatches?.[0]?.value ?? '#ffffff', film.resolution)
          run(addOver(film, clip, at, tracks))
          goOnAtStage()
        }
        // The cast on drop is unchecked: `carry` hands over the place without its type.
        return (
          <Tooltip key={shape} text={name}>
            <button
              type="button"
              aria-label={name}
              draggable
              onDragStart={(event) => carry(event, (place) => add(place as TimelinePlace))}
              onClick={() => add()}
              className="flex aspect-square items-center justify-center rounded-md border bg-card hover:bg-hover"
            >
              <span className="size-9 bg-foreground/75" style={{ clipPath: shapeClipPath(shape) }} />
            </button>
          </Tooltip>
        )
      })}
    </div>
  )
}
