import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { type LayerEffect, layerEffectOf, withLayerEffect } from './effects'
import { ElementColor } from './ElementColor'
import { ElementNumber } from './ElementNumber'

/** The size and the colours of a glow or a raised edge. */
export function LayerEffectFields({ elements, name }: { elements: CanvasElement[]; name: LayerEffect }) {
  const { t } = useTranslation('editor')
  const colors =
    name === 'bevelEmboss'
      ? [
          { field: 'highlight', label: t('effects.highlight', 'Light') },
          { field: 'shade', label: t('effects.shade', 'Shade') },
        ]
      : [{ field: 'color', label: t('effects.glowColor', 'Color of the glow') }]
  return (
    <>
      <ElementNumber
        label={t('pattern.scale', 'Size')}
        min={0}
        elements={elements}
        read={(element) => Number(layerEffectOf(element, name).size ?? 0)}
        write={(size, element) => withLayerEffect(element, name, { size })}
      />
      {colors.map(({ field, label }) => (
        <ElementColor
          key={field}
          label={label}
          elements={elements}
          read={(element) => layerEffectOf(element, name)[field]}
          write={(color, element) => withLayerEffect(element, name, { [field]: color })}
        />
      ))}
    </>
  )
}
