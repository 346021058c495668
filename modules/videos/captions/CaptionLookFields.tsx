/*
 * Shows the fields that give all captions one look. The values come from a single clip, and each
 * change goes through `styleCaptions` on the film as it is at that moment. Choices made at once,
 * such as font, weight and switches, use `run`; size, colors and height can change many times in a
 * row, so they use `runLive` and end with `settle`.
 */
import { useEffect } from 'react'
import { type VideoClip, wholePicture } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { documentFonts, fontStack } from '~/packages/core/documents/webFonts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { weightIn } from '~/shared/fonts/fontWeights'
import { WeightField } from '~/shared/fonts/WeightField'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Slider } from '~/shared/ui/Slider'
import { Switch } from '~/shared/ui/Switch'
import { styleCaptions } from './captionCommands'

/**
 * Stands for no background, both when read and when the switch is turned off. Turning it off
 * therefore overwrites the color, and turning it on begins with the fixed half-clear black, not
 * with the color used before.
 */
const clear = 'transparent'

/** One look for all captions; `clip` shows how they are now. */
export function CaptionLookFields({ clip }: { clip: VideoClip }) {
  const { t } = useTranslation('videos')
  const { content, workspaceId, run, runLive, settle } = useFilmEditor()
  const { data: swatches } = useBrandSwatches(workspaceId)
  const { data: brand } = useBrandFonts(workspaceId)
  // The stored value is a CSS font list, of which only the first name counts here: `"Halden Sans",
  // sans-serif` gives `Halden Sans`. Without a font the result is an empty string.
  const family = (clip.fontFamily?.split(',')[0] ?? '').replace(/["']/g, '').trim()
  // The current font comes first, so the select has an option for it even if it is neither a brand
  // font nor a document font. The set removes repeats, and the filter removes the empty name.
  const families = [...new Set([family, ...(brand?.families ?? []), ...documentFonts])].filter(Boolean)
  const place = clip.transform ?? wholePicture
  // The weight is also sent along when the font changes, passed through `weightIn` for the new
  // family, so both land in the same step.
  const { fontWeight: weight = '600' } = clip
  // A missing color counts as no background, just like `clear`.
  const hasBackground = (clip.backgroundColor ?? clear) !== clear
  // `void` makes the effect return undefined, since React would take a returned value for a
  // cleanup function. It runs again once the brand fonts have arrived, this time with their files.
  useEffect(() => void ensureFontLoaded(family, brand?.files), [family, brand])
  // The height slider measures from the bottom edge to the middle of the caption box, while `y`
  // measures from the top to its upper edge. With `y` 80 and a box height of 10 it shows 100 - 80
  // - 5 = 15; moved to 30, it writes `y` = 100 - 30 - 5 = 65. The rest of `place` is kept. An
  // emptied size field gives no usable number and changes nothing.
  return (
    <div className="grid gap-3 px-4 pb-4">
      <Select
        label={t('text.font', 'Font')}
        hideLabel
        value={family}
        options={families.map((name) => ({ value: name, label: name }))}
        onChange={(name) =>
          run(
            styleCaptions(content.get(), {
              fontFamily: fontStack([name]),
              fontWeight: weightIn(name, weight),
            }),
          )
        }
      />
      <div className="grid grid-cols-2 gap-2">
        <NumberField
          label={t('text.size', 'Size')}
          inset
          size="sm"
          min={8}
          max={400}
          decimals={0}
          value={clip.fontSize ?? 48}
          onChange={(fontSize) => fontSize && runLive(styleCaptions(content.get(), { fontSize }))}
          onCommit={settle}
        />
        <WeightField
          family={family}
          value={weight}
          onChange={(fontWeight) => run(styleCaptions(content.get(), { fontWeight }))}
        />
      </div>
      <ColorPicker
        label={t('text.color', 'Color')}
        swatches={swatches}
        value={clip.color ?? '#ffffff'}
        onChange={(color) => runLive(styleCaptions(content.get(), { color }))}
        onCommit={settle}
      />
      <Slider
        size="sm"
        label={t('captions.height', 'Height')}
        unit="%"
        value={Math.round(100 - place.y - place.height / 2)}
        min={5}
        max={95}
        onChange={(high) =>
          runLive(styleCaptions(content.get(), { transform: { ...place, y: 100 - high - place.height / 2 } }))
        }
        onCommit={settle}
      />
      <Switch
        label={t('captions.shadow', 'Shadow')}
        value={clip.hasShadow ?? false}
        onChange={(hasShadow) => run(styleCaptions(content.get(), { hasShadow }))}
      />
      <Switch
        label={t('text.background', 'Background')}
        value={hasBackground}
        onChange={(isWanted) => run(styleCaptions(content.get(), { backgroundColor: isWanted ? '#000000b3' : clear }))}
      />
      {hasBackground && (
        <ColorPicker
          label={t('text.background', 'Background')}
          hideLabel
          withOpacity
          swatches={swatches}
          value={clip.backgroundColor ?? clear}
          onChange={(backgroundColor) => runLive(styleCaptions(content.get(), { backgroundColor }))}
          onCommit={settle}
        />
      )}
    </div>
  )
}
