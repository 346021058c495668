import { ArrowDown, ArrowUp, Minus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { numberFormat } from '~/shared/ui/numberFormat'
import { Tooltip } from '~/shared/ui/Tooltip'
import { changeOf } from './insights'

type Props = {
  current: number
  previous: number
  suffix?: string
  /** What it was before, shown under the pointer. */
  before: string
}

/** By how much a figure has changed, in green or red with its sign. */
export function ChangeIndicator({ current, previous, suffix = '%', before }: Props) {
  const { i18n } = useTranslation()
  const change = changeOf(current, previous)
  if (change === undefined) return null
  const isNothing = current === 0 && previous === 0
  const [Icon, look] =
    change > 0
      ? [ArrowUp, 'text-green-text']
      : change < 0
        ? [ArrowDown, 'text-red-text']
        : [Minus, 'text-muted-foreground']
  const written = isNothing ? '0' : numberFormat(i18n.language, 1, 1).format(change)
  return (
    <Tooltip text={before}>
      <span className={classes('tnum inline-flex items-center gap-0.5 text-xs font-medium', look)}>
        <Icon size={12} aria-hidden />
        <bdi>{`${change > 0 ? '+' : ''}${written}${suffix}`}</bdi>
        <span className="sr-only">{before}</span>
      </span>
    </Tooltip>
  )
}
