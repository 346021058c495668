import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'

type Props = {
  name: string
  email: string | null
  /** Why this person can have no use here; they then stand in grey. */
  reason?: string
  value: boolean
  onChange: (isChosen: boolean) => void
}

/** Somebody to be ticked in a list of people. */
export const PersonTick = ({ name, email, reason, value, onChange }: Props) => (
  <li className="flex min-h-12 items-center gap-3 px-6 py-1.5 hover:bg-accent">
    <span className={classes('min-w-0 flex-1 wrap-anywhere', reason && 'text-muted-foreground')}>
      <Checkbox label={name} help={email ?? undefined} value={value} onChange={onChange} />
    </span>
    {reason && <span className="shrink-0 text-xs text-muted-foreground">{reason}</span>}
  </li>
)
