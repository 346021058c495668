import { Avatar } from './Avatar'
import { classes } from './classes'
import type { Option } from './options'
import { toneClasses } from './tones'

/** What stands before an option's label: a face, an icon or the dot of a status. */
export function OptionMark({ option: { label, face, icon: Icon, tone, mark } }: { option: Option }) {
  if (face) return <Avatar name={label} size={20} {...face} />
  if (Icon) return <Icon size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
  if (tone) return <span className={classes('size-2 shrink-0 rounded-full', toneClasses[tone].solid)} />
  return mark
}
