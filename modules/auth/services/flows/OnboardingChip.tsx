import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'

type Props = { icon: LucideIcon; tone: Tone }

/** The heading of a part, with a small tinted sign. */
export function OnboardingSectionHeader({ icon: Icon, tone, title }: Props & { title: string }) {
  return (
    <h2 className="flex items-center justify-center gap-2 text-sm font-semibold">
      <span className={classes('flex size-6 items-center justify-center rounded-sm', toneClasses[tone].soft)}>
        <Icon size={14} aria-hidden />
      </span>
      {title}
    </h2>
  )
}

export function OnboardingChip({ icon: Icon, tone, label }: Props & { label: ReactNode }) {
  return (
    <span className="inline-flex h-8 items-center gap-2 rounded-full border bg-card ps-1 pe-3 text-sm">
      <span className={classes('flex size-6 items-center justify-center rounded-full', toneClasses[tone].soft)}>
        <Icon size={14} aria-hidden />
      </span>
      {label}
    </span>
  )
}
