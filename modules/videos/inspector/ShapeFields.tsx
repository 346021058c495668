import { changeClip } from '~/modules/videos/model/clipCommands'
import type { VideoClip } from '~/modules/videos/model/film'
import { shapeNames } from '~/modules/videos/panels/shapeNames'
import { shapeTypes } from '~/modules/videos/playing/shapes'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Select } from '~/shared/ui/Select'
import { Held } from './Held'
import { heading, section } from './sections'

const label = text('videos:step.look', 'Look of the shape')

export function ShapeFields({ clip }: { clip: VideoClip }) {
  const { t } = useTranslation('videos')
  const { content, workspaceId, run, runLive, settle } = useFilmEditor()
  const { data: swatches } = useBrandSwatches(workspaceId)
  const change = (changes: Partial<VideoClip>) => changeClip(content.get(), clip.id, changes, label)
  return (
    <div className={section}>
      <h2 className={heading}>{t('shape.title', 'Shape')}</h2>
      <Select
        label={t('shape.title', 'Shape')}
        hideLabel
        value={clip.shapeType ?? 'rectangle'}
        options={shapeTypes.map((shape) => ({
          value: shape,
          label: t(shapeNames[shape].key, shapeNames[shape].english),
        }))}
        onChange={(shapeType) => run(change({ shapeType }))}
      />
      {!clip.isFrame && (
        <Held clip={clip} property="color" isInset>
          <ColorPicker
            label={t('text.color', 'Color')}
            swatches={swatches}
            value={clip.color ?? '#ffffff'}
            onChange={(color) => runLive(change({ color }))}
            onCommit={settle}
          />
        </Held>
      )}
    </div>
  )
}
