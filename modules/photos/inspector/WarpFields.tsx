/*
 * Draws the controls that bend a whole text: a list of warp types and, while the warp is on, three
 * sliders. The warp lives inside the text data, so each change goes through setText with the full
 * warp object. Choosing a type runs at once, whereas sliders go through photo.runLive and settle
 * on commit.
 */
import {
  type PhotoLayer,
  type TextData,
  type TextWarp,
  type WarpType,
  warpTypes,
} from '~/modules/photos/model/photoLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { setText } from '~/modules/photos/text/textCommands'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import { Slider } from '~/shared/ui/Slider'
import { section, sectionHeading } from './section'

/**
 * Serves both as the starting warp for a text that has none and as the initial value of each
 * slider.
 */
const first: TextWarp = { enabled: false, type: 'arc', bend: 50, distortH: 0, distortV: 0 }

/**
 * The Record type requires a name for each WarpType, so a new type without one fails the type
 * check.
 */
function useWarpNames(): Record<WarpType, string> {
  const { t } = useTranslation('photos')
  return {
    arc: t('warp.arc', 'Arc'),
    'arc-lower': t('warp.arcLower', 'Arc below'),
    'arc-upper': t('warp.arcUpper', 'Arc above'),
    bulge: t('warp.bulge', 'Bulge'),
    'shell-lower': t('warp.shellLower', 'Shell below'),
    'shell-upper': t('warp.shellUpper', 'Shell above'),
    flag: t('warp.flag', 'Flag'),
    wave: t('warp.wave', 'Wave'),
    fish: t('warp.fish', 'Fish'),
    rise: t('warp.rise', 'Rise'),
    fisheye: t('warp.fisheye', 'Fisheye'),
    inflate: t('warp.inflate', 'Inflate'),
    squeeze: t('warp.squeeze', 'Squeeze'),
    twist: t('warp.twist', 'Twist'),
  }
}

/** Bends the whole text. Its words can still be edited. */
export function WarpFields({ layer, textData, isOff }: { layer: PhotoLayer; textData: TextData; isOff: boolean }) {
  const { t } = useTranslation('photos')
  const { photo, run } = usePhotoEditor()
  const names = useWarpNames()
  const warp = textData.warp ?? first
  // Merges the patch into the whole warp. A text without one that is set to flag gets bend 50 and
  // both distortions 0. Going back to straight sets only enabled to false, so type and slider
  // values are kept for the next time.
  const changed = (patch: Partial<TextWarp>) => setText(photo.content.get(), layer.id, { warp: { ...warp, ...patch } })
  // All three keys share the range from -100 to 100, where the sign gives the direction.
  const slider = (key: 'bend' | 'distortH' | 'distortV', label: string) => (
    <Slider
      size="sm"
      label={label}
      min={-100}
      max={100}
      unit="%"
      initial={first[key]}
      disabled={isOff}
      value={warp[key]}
      onChange={(value) => photo.runLive(changed({ [key]: value }), new Set([layer.id]))}
      onCommit={photo.settle}
    />
  )
  return (
    <div className={section}>
      <h2 className={sectionHeading}>{t('warp.title', 'Bend')}</h2>
      <Select
        label={t('warp.title', 'Bend')}
        hideLabel
        inset
        size="sm"
        disabled={isOff}
        value={warp.enabled ? warp.type : 'none'}
        onChange={(type) => run(changed(type === 'none' ? { enabled: false } : { enabled: true, type }))}
        options={[
          { value: 'none', label: t('warp.none', 'Straight') },
          ...warpTypes.map((value) => ({ value, label: names[value] })),
        ]}
      />
      {warp.enabled && (
        <>
          {slider('bend', t('warp.bend', 'Bend'))}
          {slider('distortH', t('warp.distortH', 'Horizontal'))}
          {slider('distortV', t('warp.distortV', 'Vertical'))}
        </>
      )}
    </div>
  )
}
