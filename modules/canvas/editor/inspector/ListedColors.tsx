import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { InspectorSection } from './InspectorSection'
import { sharedValue, useElementChange } from './useElementChange'

/** The colours that a template leaves to a text. */
export function ListedColors({ elements, colors }: { elements: CanvasElement[]; colors: string[] }) {
  const { t } = useTranslation('editor')
  const { canChange, change } = useElementChange(elements, { fill: '' })
  const current = sharedValue(elements, ({ fill }) => (typeof fill === 'string' ? fill.toLowerCase() : undefined))
  return (
    <InspectorSection title={t('fill.title', 'Fill')}>
      <fieldset disabled={!canChange} className="flex min-w-0 flex-wrap gap-2">
        <legend className="pb-2 text-xs text-muted-foreground">
          {t('fill.listed', 'Colors that the template offers')}
        </legend>
        {colors.map((color) => (
          <button
            key={color}
            type="button"
            aria-label={color.toUpperCase()}
            title={color.toUpperCase()}
            aria-pressed={color.toLowerCase() === current}
            onClick={() => change({ fill: color })}
            style={{ background: color }}
            className="touch-target relative size-6 rounded-full ring-1 ring-foreground/15 disabled:opacity-50 aria-pressed:ring-2 aria-pressed:ring-primary aria-pressed:ring-offset-2 aria-pressed:ring-offset-card"
          />
        ))}
      </fieldset>
    </InspectorSection>
  )
}
