import { Play } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { type Direction, directions, knownKind, takesDirection } from '~/shared/drawing/motion/animationState'
import { type Easing, type ElementAnimation, usualDuration } from '~/shared/drawing/motion/elementAnimation'
import { type Text, text } from '~/packages/core/text'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { ElementNumber } from './ElementNumber'
import { InspectorSection } from './InspectorSection'
import { MovementChoice } from './MovementChoice'
import { sharedValue, useElementChange } from './useElementChange'

const sides: Record<Direction, Text> = {
  left: text('editor:motion.left', 'From the left'),
  right: text('editor:motion.right', 'From the right'),
  up: text('editor:motion.up', 'From above'),
  down: text('editor:motion.down', 'From below'),
}
/** The others come from the right, whatever is said. */
const sideways = new Set<string>(['roll', 'lightSpeed'])

const curves: Record<Easing, Text> = {
  easeOut: text('editor:motion.easeOut', 'Slows down'),
  easeInOut: text('editor:motion.easeInOut', 'Starts and ends gently'),
  easeIn: text('editor:motion.easeIn', 'Speeds up'),
  linear: text('editor:motion.linear', 'Even'),
  overshoot: text('editor:motion.overshoot', 'Swings back'),
}

const still: ElementAnimation = { type: 'none' }
const motionOf = ({ animation = still }: CanvasElement) => animation

/** How the elements come onto the page when it is shown. */
export function MotionSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { handlePlayAnimationPreview } = useCanvasEditor()
  const { canChange, change } = useElementChange(elements, { animation: undefined })
  const ids = elements.map(({ id }) => id)
  const kind = sharedValue(elements, (element) => knownKind(motionOf(element).type) ?? 'none')
  const optionsOf = <Value extends string>(texts: Record<Value, Text>, values = Object.keys(texts) as Value[]) =>
    values.map((value) => ({ value, label: t(texts[value].key, texts[value].english) }))
  /** What was chosen is seen at once. */
  const set = (part: Partial<ElementAnimation>) => {
    change((element) => {
      const animation = { ...motionOf(element), ...part }
      return { animation: animation.type === 'none' ? undefined : animation }
    })
    requestAnimationFrame(() => handlePlayAnimationPreview(ids))
  }
  const choice = { inset: true, size: 'sm', disabled: !canChange, placeholder: t('text.mixed', 'Mixed') } as const
  const firstSide: Direction | undefined = kind && takesDirection(kind) ? 'left' : undefined
  return (
    <InspectorSection
      title={t('motion.title', 'Entrance')}
      actions={
        kind !== 'none' && (
          <IconButton
            size="sm"
            icon={Play}
            label={t('motion.play', 'Play the movement')}
            onClick={() => handlePlayAnimationPreview(ids)}
          />
        )
      }
    >
      <MovementChoice
        label={t('motion.kind', 'Movement')}
        value={kind}
        disabled={!canChange}
        onChange={(type) =>
          type === kind
            ? handlePlayAnimationPreview(ids)
            : set({ type, direction: takesDirection(type) ? 'left' : undefined })
        }
      />
      {kind !== 'none' && (
        <>
          {firstSide && (
            <Select
              {...choice}
              label={t('motion.direction', 'Direction')}
              options={optionsOf(sides, kind && sideways.has(kind) ? ['left', 'right'] : [...directions])}
              value={sharedValue(elements, (element) => motionOf(element).direction ?? firstSide)}
              onChange={(direction) => set({ direction })}
            />
          )}
          <Select
            {...choice}
            label={t('motion.easing', 'Easing')}
            options={optionsOf(curves)}
            value={sharedValue(elements, (element) => motionOf(element).easing ?? 'easeOut')}
            onChange={(easing) => set({ easing })}
          />
          <div className="grid grid-cols-2 gap-2">
            <ElementNumber
              label={t('motion.duration', 'Length')}
              unit=" s"
              min={0.1}
              max={20}
              step={0.1}
              elements={elements}
              read={(element) => (motionOf(element).duration ?? usualDuration) / 1000}
              write={(seconds, element) => ({ animation: { ...motionOf(element), duration: seconds * 1000 } })}
            />
            <ElementNumber
              label={t('motion.delay', 'Wait')}
              unit=" s"
              min={0}
              max={60}
              step={0.1}
              elements={elements}
              read={(element) => (motionOf(element).delay ?? 0) / 1000}
              write={(seconds, element) => ({ animation: { ...motionOf(element), delay: seconds * 1000 } })}
            />
          </div>
        </>
      )}
    </InspectorSection>
  )
}
