import { useState } from 'react'
import { changeChosen, type LayerChange } from '~/modules/photos/document/layerCommands'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { FoldMark } from '~/shared/ui/FoldMark'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { type EffectField, type EffectForm, effectForms } from './effectFields'
import { GradientFields } from './GradientFields'

export type SetEffect = (values: Record<string, unknown>, isLive?: boolean) => void

type Props = { layer: PhotoLayer; isOff: boolean }

/** One effect: a switch, and its settings while it is on. */
function EffectSection({ form, layer, isOff }: Props & { form: EffectForm }) {
  const { t } = useTranslation('photos')
  const { photo, run } = usePhotoEditor()
  const { data: swatches } = useBrandSwatches(photo.workspaceId)
  const { name, label, first, fields } = form
  const effect: ({ enabled: boolean } & Record<string, unknown>) | undefined = layer.effects?.[name]
  const isOn = effect?.enabled === true
  const [isOpen, setOpen] = useState(true)
  const isShown = isOn && isOpen
  const words = t(label.key, label.english)

  const set: SetEffect = (values, isLive = false) => {
    const ids = new Set([layer.id])
    const change: LayerChange = changeChosen(photo.content.get(), ids, label, (one) => ({
      ...one,
      effects: { ...one.effects, [name]: { ...first, ...one.effects?.[name], ...values } },
    }))
    if (isLive) photo.runLive(change, ids)
    else run(change)
  }
  const control = (field: EffectField) => {
    const { key } = field
    const fieldName = t(field.label.key, field.label.english)
    const value = effect?.[key] ?? first[key]
    if (field.kind === 'color')
      return (
        <ColorPicker
          key={key}
          label={fieldName}
          hideLabel
          size="sm"
          swatches={swatches}
          disabled={isOff}
          value={String(value)}
          onChange={(next) => set({ [key]: next }, true)}
          onCommit={photo.settle}
        />
      )
    if (field.kind === 'choice')
      return (
        <Select
          key={key}
          label={fieldName}
          hideLabel
          inset
          size="sm"
          disabled={isOff}
          value={String(value)}
          options={field.options.map((one) => ({ value: one.value, label: t(one.label.key, one.label.english) }))}
          onChange={(next) => set({ [key]: next })}
        />
      )
    const { scale = 1, min, max, unit } = field
    return (
      <NumberField
        key={key}
        label={fieldName}
        inset
        size="sm"
        decimals={0}
        disabled={isOff}
        {...{ min, max, unit }}
        value={Math.round(Number(value) * scale)}
        onChange={(next) => next !== null && set({ [key]: next / scale }, true)}
        onCommit={photo.settle}
      />
    )
  }
  return (
    <div className="grid gap-2 border-b px-4 py-2">
      <div className="flex items-center gap-2">
        <button
          type="button"
          aria-expanded={isOpen && isOn}
          onClick={() => setOpen(!isOpen)}
          className="flex min-h-5 min-w-0 flex-1 items-center gap-1.5 text-start text-sm"
        >
          <FoldMark isOpen={isOpen} size={14} />
          {words}
        </button>
        <Switch label={words} hideLabel value={isOn} disabled={isOff} onChange={(enabled) => set({ enabled })} />
      </div>
      {isShown && fields.length > 0 && <div className="grid grid-cols-2 gap-2 pb-1">{fields.map(control)}</div>}
      {isShown && name === 'gradientOverlay' && <GradientFields layer={layer} isOff={isOff} set={set} />}
    </div>
  )
}

export const EffectSections = (props: Props) =>
  effectForms.map((form) => <EffectSection key={form.name} form={form} {...props} />)
