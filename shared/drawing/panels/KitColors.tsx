import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readColor } from '~/packages/core/brand/readColor'
import { showToast } from '~/shared/ui/showToast'
import { Tooltip } from '~/shared/ui/Tooltip'
import { keepFocus } from '~/shared/writing/keepFocus'
import { useEditorAdapter } from './editorAdapter'

/** The colours of a kit. Pressed, one paints what is chosen. */
export function KitColors({ colors }: { colors: { name: string; value: string }[] }) {
  const { t } = useTranslation('editor')
  const adapter = useEditorAdapter()
  const paint = (color: string) => {
    if (adapter.applyStyleToSelected({ color })) return
    showToast({
      id: 'paint',
      kind: 'error',
      title: t('common:i18n.noSelection', 'No selection'),
      text: t('common:i18n.selectElementsToApplyColor', 'Select elements to apply color.'),
    })
  }
  return (
    <div className="flex flex-wrap gap-2">
      {colors.map(({ name, value }, index) => {
        const color = readColor(value)
        return (
          color && (
            // oxlint-disable-next-line react/no-array-index-key -- two may be called alike
            <Tooltip key={`${name} ${index}`} text={name}>
              <button
                type="button"
                aria-label={name}
                onClick={() => paint(color)}
                style={{ background: color }}
                className="touch-target relative size-8 rounded-md ring-1 ring-foreground/15"
                {...keepFocus}
              />
            </Tooltip>
          )
        )
      })}
    </div>
  )
}
