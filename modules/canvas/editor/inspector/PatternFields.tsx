/*
 * Sets the kind, size and colour of the pattern on the chosen elements. All three live in one
 * pattern object, so a change to one of them spreads the element's own pattern first and then
 * replaces a single field. Without that spread, a new size would wipe out the kind and the colour.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { Select } from '~/shared/ui/Select'
import { ElementColor } from './ElementColor'
import { ElementNumber } from './ElementNumber'
import { sharedValue, useElementChange } from './useElementChange'

/** Dots, stripes and the like over the fill. */
export function PatternFields({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  // The patch given here names pattern, the one field that the select below writes.
  const { canChange, change } = useElementChange(elements, { pattern: {} })
  // Built while rendering, as the labels depend on the language. The values are what is stored in
  // pattern.type.
  const types = [
    { value: 'stripes', label: t('pattern.stripes', 'Stripes') },
    { value: 'dots', label: t('pattern.dots', 'Dots') },
    { value: 'grid', label: t('pattern.grid', 'Grid') },
    { value: 'crosshatch', label: t('pattern.crosshatch', 'Crosshatch') },
    { value: 'checkerboard', label: t('pattern.checkerboard', 'Checkerboard') },
    { value: 'diagonal', label: t('pattern.diagonal', 'Thin lines') },
  ]
  // Spreading a missing pattern adds nothing, so an element without one gets an object with just
  // the new field. A missing scale is shown as 20 but is not stored until a size is entered.
  return (
    <>
      <div className="grid grid-cols-2 gap-2">
        <Select
          inset
          hideLabel
          size="sm"
          label={t('pattern.type', 'Kind of pattern')}
          disabled={!canChange}
          options={types}
          placeholder={t('text.mixed', 'Mixed')}
          value={sharedValue(elements, ({ pattern }) => pattern?.type)}
          onChange={(type) => change(({ pattern }) => ({ pattern: { ...pattern, type } }))}
        />
        <ElementNumber
          label={t('pattern.scale', 'Size')}
          min={2}
          elements={elements}
          read={({ pattern }) => pattern?.scale ?? 20}
          write={(scale, { pattern }) => ({ pattern: { ...pattern, scale } })}
        />
      </div>
      <ElementColor
        label={t('pattern.color', 'Color of the pattern')}
        elements={elements}
        read={({ pattern }) => pattern?.color}
        write={(color, { pattern }) => ({ pattern: { ...pattern, color } })}
      />
    </>
  )
}
