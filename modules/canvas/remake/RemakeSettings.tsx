import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { FormField } from '~/shared/ui/FormField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { fidelities, mostPresets, type OutputSize, parts, presets, type RemakeWish } from './remakeWish'

type Props = { wish: RemakeWish; onChange: (wish: Partial<RemakeWish>) => void; problem?: string }

const toggled = <Value,>(list: Value[], value: Value): Value[] =>
  list.includes(value) ? list.filter((one) => one !== value) : [...list, value]

/** How the document shall look, and what of it stays. */
export function RemakeSettings({ wish, onChange, problem }: Props) {
  const { t } = useTranslation('pdfRemake')
  const { words, presets: chosen, fidelity, keeps } = wish
  const isFull = chosen.length >= mostPresets
  const fidelityNames = {
    exact: t('fidelity.exact', 'Exact'),
    improved: t('fidelity.improved', 'Improved'),
    redesigned: t('fidelity.redesigned', 'Redesigned'),
  }
  const partNames = {
    headers: t('preserve.headers', 'Headers & Footers'),
    images: t('preserve.images', 'Images'),
    pageNumbers: t('preserve.pageNumbers', 'Page Numbers'),
  }
  return (
    <>
      <Textarea
        label={t('command.title', 'Remake Instructions')}
        help={t('command.description', 'Tell the AI how you want your document remade')}
        placeholder={t(
          'command.placeholder',
          'e.g., Make it look professional with clean typography and better spacing...',
        )}
        rows={4}
        maxLength={2000}
        value={words}
        onChange={(next) => onChange({ words: next })}
        problem={problem}
      />
      <section className="grid gap-6">
        <h2 className="heading text-lg">{t('controls.title', 'Remake Settings')}</h2>
        <FormField
          label={t('controls.stylePreset', 'Style preset')}
          help={
            isFull
              ? t('presets.maxSelection', 'You can select up to {{max}} options', { max: mostPresets })
              : t('presets.selectHint', 'Select up to {{max}} options', { max: mostPresets })
          }
        >
          {({ id, ...control }) => (
            <fieldset {...control} id={id} className="flex flex-wrap gap-1.5">
              {presets.map(({ id: preset, label }) => {
                const isOn = chosen.includes(preset)
                return (
                  <button
                    key={preset}
                    type="button"
                    aria-pressed={isOn}
                    disabled={isFull && !isOn}
                    title={isFull && !isOn ? t('presets.limitReached', 'Limit reached') : undefined}
                    onClick={() => onChange({ presets: toggled(chosen, preset) })}
                    className="h-7 rounded-full border bg-card px-3 text-sm hover:bg-hover disabled:opacity-50 aria-pressed:border-primary aria-pressed:bg-primary-soft"
                  >
                    {t(label.key, label.english)}
                  </button>
                )
              })}
            </fieldset>
          )}
        </FormField>
        <SegmentedRadioGroup
          isWide
          label={t('controls.fidelity', 'Fidelity')}
          options={fidelities.map((value) => ({ value, label: fidelityNames[value] }))}
          value={fidelity}
          onChange={(next) => onChange({ fidelity: next })}
        />
        <Select
          label={t('controls.outputSize', 'Output size')}
          options={[
            { value: 'same', label: t('size.same', 'As the original') },
            { value: 'a4', label: 'A4' },
            { value: 'letter', label: t('size.letter', 'Letter') },
          ]}
          value={wish.size}
          onChange={(size: OutputSize) => onChange({ size })}
        />
        <fieldset className="grid gap-2">
          <legend className="pb-2 text-sm font-medium">{t('controls.preserve', 'Preserve Elements')}</legend>
          {parts.map((part) => (
            <Checkbox
              key={part}
              label={partNames[part]}
              value={keeps.includes(part)}
              onChange={() => onChange({ keeps: toggled(keeps, part) })}
            />
          ))}
        </fieldset>
      </section>
    </>
  )
}
