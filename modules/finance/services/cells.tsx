import { useTranslation } from '~/packages/core/languages/useTranslation'
import { unitName } from '~/shared/products/unitName'
import { shortDay } from '~/shared/ui/days'
import { writeExactly } from '~/shared/ui/money'
import { useToday } from '~/shared/ui/useToday'

export function ShortDay({ day }: { day: string | null }) {
  const { i18n } = useTranslation()
  const today = useToday()
  if (!day) return <span className="text-subtle-foreground">—</span>
  return (
    <time dateTime={day} className="tnum text-muted-foreground">
      {shortDay(day, i18n.language, today)}
    </time>
  )
}

export function Amount({ value, currency }: { value: number | null; currency: string | null }) {
  const { i18n } = useTranslation()
  return <bdi className="tnum">{writeExactly(value ?? 0, currency ?? 'USD', i18n.language)}</bdi>
}

/** What a paper comes to, and where a part of that is settled what is left of it: on phones one place has to say both. */
export function AmountWithLeft({ total, left, currency }: { total: number; left: number; currency: string | null }) {
  const { t, i18n } = useTranslation()
  const amount = writeExactly(left, currency ?? 'USD', i18n.language)
  return (
    <span className="inline-grid justify-items-end leading-tight">
      <Amount value={total} currency={currency} />
      {left !== 0 && left !== total && (
        <bdi className="tnum text-xs text-amber-text">{t('bills:amountLeft', '{{amount}} left', { amount })}</bdi>
      )}
    </span>
  )
}

/** How many, with what they are counted in. */
export function Count({ value, unit }: { value: number; unit?: string }) {
  const { i18n } = useTranslation()
  return (
    <span className="tnum">
      {value.toLocaleString(i18n.language, { maximumFractionDigits: 4 })}
      {unit && <span className="text-muted-foreground"> {unitName(unit)}</span>}
    </span>
  )
}
