import { useTranslation } from 'react-i18next'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasElement, OpacityMask } from '~/modules/create/services/page/element'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { Switch } from '~/shared/ui/Switch'
import { ElementNumber } from './ElementNumber'

const firstFade: OpacityMask = { type: 'linear', angle: 180, start: 40, end: 100 }

/** Lets an element vanish towards one side. */
export function FadeFields({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const ids = () => changeableIds(design, elements, { opacityMask: {} })
  const isOn = elements.every(({ opacityMask }) => opacityMask?.enabled)
  const turn = (enabled: boolean) =>
    design.run(
      updateElements(design.store, design.state.get().pageId, ids(), ({ opacityMask }) => ({
        opacityMask: { ...firstFade, ...opacityMask, enabled },
      })),
    )
  return (
    <>
      <Switch
        label={t('fade.title', 'Fade out')}
        value={isOn}
        disabled={!canChangeAny(design, elements, { opacityMask: {} })}
        onChange={turn}
      />
      {isOn && (
        <div className="grid grid-cols-2 gap-2">
          <ElementNumber
            label="∠"
            unit="°"
            decimals={0}
            elements={elements}
            read={({ opacityMask }) => opacityMask?.angle ?? 180}
            write={(angle, { opacityMask }) => ({ opacityMask: { ...opacityMask, angle } })}
          />
          <ElementNumber
            label={t('fade.from', 'From')}
            unit="%"
            min={0}
            max={100}
            decimals={0}
            elements={elements}
            read={({ opacityMask }) => opacityMask?.start ?? 0}
            write={(start, { opacityMask }) => ({ opacityMask: { ...opacityMask, start } })}
          />
        </div>
      )}
    </>
  )
}
