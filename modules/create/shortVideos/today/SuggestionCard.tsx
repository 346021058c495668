import { Clock, MapPin, PartyPopper, TrendingUp, type LucideIcon } from 'lucide-react'
import { Tag } from '~/shared/ui/Tag'
import type { Tone } from '~/shared/ui/tones'

const icons: Record<string, LucideIcon> = { trending: TrendingUp, local: MapPin, holiday: PartyPopper, user: Clock }

type Props = {
  badge: string
  tone: Tone
  variant: string
  title: string
  subtitle: string
  onClick: () => void
  disabled?: boolean
}

/** A small idea, to be opened. */
export function SuggestionCard({ badge, tone, variant, title, subtitle, onClick, disabled }: Props) {
  const Icon = icons[variant]
  return (
    <button
      type="button"
      onClick={onClick}
      disabled={disabled}
      className="flex w-full flex-col items-start gap-1.5 rounded-lg border bg-card p-4 text-start transition-colors duration-fast hover:bg-muted disabled:opacity-50"
    >
      <span className="flex items-center gap-1.5">
        {Icon && <Icon size={14} className="text-muted-foreground" aria-hidden />}
        <Tag color={tone}>{badge}</Tag>
      </span>
      <span className="text-base font-semibold wrap-anywhere">{title}</span>
      <span className="text-xs whitespace-pre-line text-muted-foreground">{subtitle}</span>
    </button>
  )
}
