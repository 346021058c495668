import type { LucideIcon } from 'lucide-react'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'

type Props = { icon: LucideIcon; tone: Tone; shape: [width: number, height: number]; label: string; text: string }

/** What can be begun, shown as an empty sheet of its shape. A link or a button stands around it. */
export function StartTile({ icon: Icon, tone, shape: [width, height], label, text }: Props) {
  const { soft, text: inTone } = toneClasses[tone]
  return (
    <>
      <span aria-hidden className={classes('flex h-28 items-center justify-center rounded-md', soft)}>
        <span
          style={{ aspectRatio: `${width} / ${height}`, [width > height ? 'width' : 'height']: 76 }}
          className="flex items-center justify-center rounded-sm bg-card shadow-sm transition-transform duration-base group-hover:-translate-y-0.5"
        >
          <Icon size={20} className={inTone} />
        </span>
      </span>
      <span className="block px-1 pt-2.5 pb-1">
        <span className="block truncate text-sm font-medium">{label}</span>
        <span className="block text-xs text-muted-foreground">{text}</span>
      </span>
    </>
  )
}

export const tileFrame =
  'h-full group block w-full rounded-lg border bg-card p-2 text-start transition-shadow duration-fast hover:shadow-md'
