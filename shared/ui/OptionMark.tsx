import { classes } from './classes'
import type { Option } from './options'
import { toneClasses } from './tones'

/** What stands before an option's label: its icon or the dot of its status. */
export function OptionMark({ option: { icon: Icon, tone } }: { option: Option }) {
  if (Icon) return <Icon size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
  if (tone) return <span className={classes('size-2 shrink-0 rounded-full', toneClasses[tone].solid)} />
  return null
}
