import type { MouseEvent, ReactNode } from 'react'
import { Link } from 'react-router'
import { inLine } from '~/packages/core/languages/inLine'
import { Checkbox } from './Checkbox'
import { classes } from './classes'
import { useLongPress } from './useLongPress'

export type ListRowContent = {
  /** A face or the sign of a company, 36 pixels wide. */
  mark?: ReactNode
  title: string
  /** An amount, at the end of the first line. */
  end?: ReactNode
  /** The second line. */
  detail?: ReactNode
  /** A status, at its end. */
  badge?: ReactNode
  /** What can be done with it, beside the link to its page. */
  menu?: ReactNode
}

type Choice = {
  label: string
  isOn: boolean
  /** Some row is chosen: a touch then chooses others, too. */
  isChoosing: boolean
  onToggle: () => void
}

/** A record on a phone, in two lines. What has no page of its own may hold buttons at its end. */
export function ListRow({
  href,
  onOpen,
  choice,
  ...content
}: ListRowContent & {
  href?: string
  /** For what opens in place, without a page. */
  onOpen?: () => void
  /** For rows that can be chosen: a long press begins with it. */
  choice?: Choice
}) {
  const { mark, title, end, detail, badge, menu } = content
  const press = useLongPress(() => choice?.onToggle())
  const choose = (event: MouseEvent) => {
    // Clicks in a menu that was opened from here arrive, too.
    const target = event.target instanceof Element && event.currentTarget.contains(event.target) ? event.target : null
    const isOnControl = !target || target.closest('button, input, label')
    if (!choice || isOnControl || !(choice.isChoosing || press.hasPressed.current)) return
    event.preventDefault()
    if (!press.hasPressed.current) choice.onToggle()
  }
  const leadsOn = Boolean(href) || onOpen !== undefined
  const look = 'flex min-w-0 flex-1 items-center gap-3 px-(--part-margin,1rem) py-3'
  const row = (
    <>
      {mark}
      <span className="min-w-0 flex-1">
        <span className="flex items-baseline gap-2">
          <span className="min-w-0 flex-1 truncate text-base font-medium">{inLine(title)}</span>
          {leadsOn && <span className="tnum shrink-0 text-base font-medium">{end}</span>}
        </span>
        <span className="mt-1 flex h-5 items-center gap-2 text-xs text-muted-foreground">
          <span className="min-w-0 flex-1 truncate">{detail}</span>
          {badge}
        </span>
      </span>
      {!leadsOn && end}
    </>
  )
  const drawn = href ? (
    <Link to={href} className={`ring-inset-focus ${look} active:bg-pressed`}>
      {row}
    </Link>
  ) : onOpen ? (
    <button type="button" onClick={onOpen} className={`ring-inset-focus w-full text-start ${look} active:bg-pressed`}>
      {row}
    </button>
  ) : (
    <div className={look}>{row}</div>
  )
  const whole = menu ? (
    <>
      {drawn}
      <span className="ms-[calc(.25rem-var(--part-margin,1rem))] pe-[max(0px,calc(var(--part-margin,1rem)-.5rem))]">
        {menu}
      </span>
    </>
  ) : (
    drawn
  )
  if (!choice) return menu ? <div className="flex items-center">{whole}</div> : drawn
  return (
    // The box in the row does the same by keyboard.
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions
    <div
      {...press.handlers}
      onClickCapture={choose}
      className={classes(
        'flex items-center select-none [-webkit-touch-callout:none]',
        choice.isOn && 'bg-primary-soft',
      )}
    >
      <span className={choice.isChoosing ? 'flex ps-4' : 'sr-only focus-within:not-sr-only focus-within:ps-4'}>
        <Checkbox hideLabel label={choice.label} value={choice.isOn} onChange={choice.onToggle} />
      </span>
      {whole}
    </div>
  )
}
