/*
 * Gives each blend mode its name in the current language. `BlendFields` looks the names up by mode
 * to label its options, while the order of the options is decided there and not here.
 */
import type { BlendMode } from '~/modules/photos/model/photoLayer'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/**
 * The `Record` type makes the compiler ask for a name whenever a mode is added to `BlendMode`. It
 * is a hook because `useTranslation` is one, so it must be called during rendering, and not inside
 * a handler or a condition.
 */
export function useBlendModeNames(): Record<BlendMode, string> {
  const { t } = useTranslation('photos')
  return {
    normal: t('mode.normal', 'Normal'),
    darken: t('mode.darken', 'Darken'),
    multiply: t('mode.multiply', 'Multiply'),
    'color-burn': t('mode.colorBurn', 'Color burn'),
    lighten: t('mode.lighten', 'Lighten'),
    screen: t('mode.screen', 'Screen'),
    'color-dodge': t('mode.colorDodge', 'Color dodge'),
    overlay: t('mode.overlay', 'Overlay'),
    'soft-light': t('mode.softLight', 'Soft light'),
    'hard-light': t('mode.hardLight', 'Hard light'),
    difference: t('mode.difference', 'Difference'),
    exclusion: t('mode.exclusion', 'Exclusion'),
    hue: t('mode.hue', 'Hue'),
    saturation: t('mode.saturation', 'Saturation'),
    color: t('mode.color', 'Color'),
    luminosity: t('mode.luminosity', 'Luminosity'),
    'linear-burn': t('mode.linearBurn', 'Linear burn'),
    subtract: t('mode.subtract', 'Subtract'),
    divide: t('mode.divide', 'Divide'),
    'vivid-light': t('mode.vividLight', 'Vivid light'),
    'linear-light': t('mode.linearLight', 'Linear light'),
    'pin-light': t('mode.pinLight', 'Pin light'),
    'hard-mix': t('mode.hardMix', 'Hard mix'),
  }
}
