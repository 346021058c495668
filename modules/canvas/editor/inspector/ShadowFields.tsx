import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement, Shadow } from '~/shared/drawing/page/element'
import { shadowsOn } from '~/shared/drawing/paint/shadows'
import { EffectFields } from './EffectFields'
import { withShadows } from './effects'
import { ElementColor } from './ElementColor'
import { ElementNumber } from './ElementNumber'
import { useElementChange } from './useElementChange'

type Props = { elements: CanvasElement[]; /** Which one of each element's shadows. */ at: number }

export function ShadowFields({ elements: all, at }: Props) {
  const { t } = useTranslation('editor')
  const elements = all.filter((element) => shadowsOn(element)[at])
  const { canChange, change } = useElementChange(elements, { shadows: undefined })
  const shadowOf = (element: CanvasElement): Shadow => shadowsOn(element)[at] ?? {}
  const set = (part: Shadow) => (element: CanvasElement) =>
    withShadows(shadowsOn(element).with(at, { ...shadowOf(element), ...part }))
  const [first] = elements
  const title =
    first && shadowOf(first).inset ? t('effects.innerShadow', 'Inner shadow') : t('effects.shadow', 'Shadow')
  const number = (label: string, field: 'offsetX' | 'offsetY' | 'blur' | 'spread', min?: number) => (
    <ElementNumber
      label={label}
      elements={elements}
      min={min}
      read={(element) => shadowOf(element)[field] ?? 0}
      write={(value, element) => set({ [field]: value })(element)}
    />
  )
  const remove = () => change((element) => withShadows(shadowsOn(element).toSpliced(at, 1)))
  return (
    <EffectFields title={title} onRemove={canChange ? remove : undefined}>
      <div className="grid grid-cols-2 gap-2">
        {number('X', 'offsetX')}
        {number('Y', 'offsetY')}
        {number(t('effects.blur', 'Blur'), 'blur', 0)}
        {number(t('effects.spread', 'Spread'), 'spread')}
      </div>
      <ElementColor
        label={t('effects.shadowColor', 'Shadow color')}
        elements={elements}
        read={(element) => shadowOf(element).color}
        write={(color, element) => set({ color })(element)}
      />
    </EffectFields>
  )
}
