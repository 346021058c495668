import { Minus, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Props = { label: string; value: number; most: number; onChange: (value: number) => void }

const step =
  'flex size-11 items-center justify-center rounded-full border border-input hover:bg-muted disabled:opacity-40'

/** A small number, by thumb. */
export function CountField({ label, value, most, onChange }: Props) {
  const { t } = useTranslation('guests')
  return (
    <fieldset className="flex items-center gap-3">
      <legend className="sr-only">{label}</legend>
      <span aria-hidden className="flex-1 font-semibold">
        {label}
      </span>
      <button
        type="button"
        aria-label={t('less', 'One less')}
        disabled={value <= 1}
        onClick={() => onChange(value - 1)}
        className={step}
      >
        <Minus size={18} aria-hidden />
      </button>
      <output className="tnum min-w-8 text-center text-xl font-semibold">{value}</output>
      <button
        type="button"
        aria-label={t('more', 'One more')}
        disabled={value >= most}
        onClick={() => onChange(value + 1)}
        className={step}
      >
        <Plus size={18} aria-hidden />
      </button>
    </fieldset>
  )
}
