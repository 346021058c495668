/*
 * Shows and changes the fill of the selected elements. `ElementColor` offers the full choice of
 * colour, and below it a row of swatches repeats colours already used in the design. A click on a
 * swatch writes that colour to every selected element that is not locked, as one step of undo.
 */
import { useTranslation } from 'react-i18next'
import { updateElements } from '~/modules/create/canvas/commands/changeElements'
import type { CanvasElement } from '~/modules/create/canvas/document/element'
import { useCanvasEditor } from '~/modules/create/canvas/editor/CanvasEditorContext'
import { isGradient } from '~/modules/create/canvas/paint/cssGradients'
import { classes } from '~/shared/ui/classes'
import { ElementColor } from './ElementColor'
import { InspectorSection } from './InspectorSection'
import { usedColors } from './usedColors'

const quickColors = 7

export function FillSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const { store, state } = design
  // The first element speaks for the whole selection: its fill decides the gradient note and which
  // swatch is marked, even where the others differ. With nothing selected it is undefined and no
  // swatch is marked.
  const fill = elements[0]?.fill
  // Locked elements are left out of what a swatch changes. If all are locked the list is empty,
  // and the swatches are not shown.
  const ids = elements.filter(({ locked }) => !locked).map(({ id }) => id)
  // The open page is read at the moment of the click, not when the section was drawn.
  const choose = (color: string) => design.run(updateElements(store, state.get().pageId, ids, { fill: color }))
  return (
    <InspectorSection title={t('fill.title', 'Fill')}>
      {isGradient(fill) && <p className="text-sm text-muted-foreground">{t('fill.gradient', 'Gradient')}</p>}
      <ElementColor
        label={t('fill.color', 'Fill colour')}
        elements={elements}
        read={(element) => element.fill}
        write={(color) => ({ fill: color })}
      />
      {!design.isReadOnly && ids.length > 0 && (
        <div className="flex flex-wrap gap-1.5">
          {usedColors(store.pages.get())
            .slice(0, quickColors)
            .map((color) => (
              <button
                key={color}
                type="button"
                aria-label={color}
                aria-pressed={fill === color}
                onClick={() => choose(color)}
                style={{ background: color }}
                className={classes(
                  'touch-target relative size-6 rounded-full',
                  fill === color ? 'ring-2 ring-primary ring-offset-2 ring-offset-card' : 'ring-1 ring-foreground/15',
                )}
              />
            ))}
        </div>
      )}
    </InspectorSection>
  )
}
