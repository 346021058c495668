import { useTranslation } from 'react-i18next'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasElement } from '~/modules/create/services/page/element'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import type { Pattern } from '~/modules/create/services/paint/patterns'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { ElementColor } from './ElementColor'
import { ElementNumber } from './ElementNumber'

const firstPattern = ({ width = 100, height = 100 }: CanvasElement): Pattern => ({
  type: 'stripes',
  scale: Math.max(4, Math.round(Math.min(width, height) / 10)),
  rotation: 45,
  color: '#ffffff80',
})

/** Dots, stripes and the like over the fill. */
export function PatternFields({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const ids = () => changeableIds(design, elements, { pattern: {} })
  const isOff = !canChangeAny(design, elements, { pattern: {} })
  const first = elements[0]?.pattern
  const change = (next: Pattern) =>
    design.run(
      updateElements(design.store, design.state.get().pageId, ids(), (element) => ({
        pattern: { ...firstPattern(element), ...element.pattern, ...next },
      })),
    )
  const types = [
    { value: 'stripes', label: t('pattern.stripes', 'Stripes') },
    { value: 'dots', label: t('pattern.dots', 'Dots') },
    { value: 'grid', label: t('pattern.grid', 'Grid') },
    { value: 'crosshatch', label: t('pattern.crosshatch', 'Crosshatch') },
    { value: 'checkerboard', label: t('pattern.checkerboard', 'Checkerboard') },
    { value: 'diagonal', label: t('pattern.diagonal', 'Thin lines') },
  ]
  return (
    <>
      <Switch
        label={t('pattern.title', 'Pattern')}
        value={!!first?.enabled}
        disabled={isOff}
        onChange={(enabled) => change({ enabled })}
      />
      {first?.enabled && (
        <>
          <div className="grid grid-cols-2 gap-2">
            <Select
              inset
              hideLabel
              size="sm"
              label={t('pattern.type', 'Kind of pattern')}
              disabled={isOff}
              options={types}
              value={first.type ?? 'stripes'}
              onChange={(type) => change({ type })}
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
            label={t('pattern.color', 'Colour of the pattern')}
            elements={elements}
            read={({ pattern }) => pattern?.color}
            write={(color) => ({ pattern: { ...first, color } })}
          />
        </>
      )}
    </>
  )
}
