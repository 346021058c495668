import { Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ValueMenu } from '~/modules/canvas/values/ValueMenu'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { shadowsOn } from '~/shared/drawing/paint/shadows'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { EffectFields } from './EffectFields'
import { effectCount, newShadow, singleEffects, withShadows } from './effects'
import { ElementNumber } from './ElementNumber'
import { FadeFields } from './FadeFields'
import { InspectorSection } from './InspectorSection'
import { LayerEffectFields } from './LayerEffectFields'
import { PatternFields } from './PatternFields'
import { fitsKinds } from './sectionKinds'
import { ShadowFields } from './ShadowFields'
import { useElementChange } from './useElementChange'

type Name = keyof typeof singleEffects

function FieldsOf({ name, elements }: { name: Name; elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  switch (name) {
    case 'softEdges':
      return (
        <ElementNumber
          label={t('effects.width', 'Width')}
          min={0}
          elements={elements}
          read={({ softEdges = 0 }) => softEdges}
          write={(softEdges) => ({ softEdges })}
        />
      )
    case 'fade':
      return <FadeFields elements={elements} />
    case 'pattern':
      return <PatternFields elements={elements} />
    default:
      return <LayerEffectFields elements={elements} name={name} />
  }
}

const takesInner = fitsKinds('innerEffects')
const takesPattern = fitsKinds('pattern')

/** Shadows, glows and the like: as many as are wanted, each with its own settings. */
export function EffectsSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { canChange, change } = useElementChange(elements, { shadows: undefined })
  const isFit = (name: Name) => {
    if (name === 'pattern') return takesPattern(elements)
    return name === 'innerGlow' || name === 'bevelEmboss' ? takesInner(elements) : true
  }
  const names = (Object.keys(singleEffects) as Name[]).filter(isFit)
  const isOn = (name: Name) => elements.some(singleEffects[name].isOn)
  const turn = (name: Name, on: boolean) => change((element) => singleEffects[name].turn(element, on))
  const addShadow = (inset: boolean) =>
    change((element) => withShadows([...shadowsOn(element), newShadow(element, inset)]))
  const shadowCount = Math.max(0, ...elements.map((element) => shadowsOn(element).length))
  const menu = (
    <DropdownMenu
      align="end"
      trigger={<IconButton size="sm" icon={Plus} label={t('effects.add', 'Add effect')} />}
      entries={[
        { label: t('effects.shadow', 'Shadow'), onSelect: () => addShadow(false) },
        takesInner(elements) && { label: t('effects.innerShadow', 'Inner shadow'), onSelect: () => addShadow(true) },
        ...names
          .filter((name) => !isOn(name))
          .map((name) => {
            const { key, english } = singleEffects[name].label
            return { label: t(key, english), onSelect: () => turn(name, true) }
          }),
      ]}
    />
  )
  const count = Math.max(0, ...elements.map(effectCount))
  return (
    <InspectorSection
      title={t('effects.title', 'Effects')}
      count={count}
      actions={
        canChange && (
          <>
            <ValueMenu elements={elements} slot="shadow" />
            {menu}
          </>
        )
      }
    >
      {count > 0 && (
        <>
          {Array.from({ length: shadowCount }, (_, at) => (
            <ShadowFields key={at} elements={elements} at={at} />
          ))}
          {names.filter(isOn).map((name) => {
            const { key, english } = singleEffects[name].label
            return (
              <EffectFields
                key={name}
                title={t(key, english)}
                onRemove={canChange ? () => turn(name, false) : undefined}
              >
                <FieldsOf name={name} elements={elements.filter(singleEffects[name].isOn)} />
              </EffectFields>
            )
          })}
        </>
      )}
    </InspectorSection>
  )
}
