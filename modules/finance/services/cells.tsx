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
