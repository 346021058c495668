/*
 * Gives each kind of adjustment the label under which it is shown, as a translation key with its
 * English wording.
 */
import type { AdjustmentKind } from '~/modules/photos/model/adjustments'
import { text, type Text } from '~/packages/core/text'

/**
 * A Record, so the compiler asks for a label once a kind is added to AdjustmentKind, and the
 * catalogue can look one up without a fallback. Wording may differ from the kind: 'color-lookup'
 * reads 'Color look'.
 */
export const adjustmentNames: Record<AdjustmentKind, Text> = {
  'brightness-contrast': text('photos:adjust.brightnessContrast', 'Brightness and contrast'),
  levels: text('photos:adjust.levels', 'Levels'),
  curves: text('photos:adjust.curves', 'Curves'),
  exposure: text('photos:adjust.exposure', 'Exposure'),
  vibrance: text('photos:adjust.vibrance', 'Vibrance'),
  'hue-saturation': text('photos:adjust.hueSaturation', 'Hue and saturation'),
  'color-balance': text('photos:adjust.colorBalance', 'Color balance'),
  'black-white': text('photos:adjust.blackWhite', 'Black and white'),
  'photo-filter': text('photos:adjust.photoFilter', 'Photo filter'),
  'channel-mixer': text('photos:adjust.channelMixer', 'Channel mixer'),
  'color-lookup': text('photos:adjust.colorLookup', 'Color look'),
  invert: text('photos:adjust.invert', 'Invert'),
  posterize: text('photos:adjust.posterize', 'Posterize'),
  threshold: text('photos:adjust.threshold', 'Threshold'),
  'gradient-map': text('photos:adjust.gradientMap', 'Gradient map'),
  'selective-color': text('photos:adjust.selectiveColor', 'Selective color'),
}
