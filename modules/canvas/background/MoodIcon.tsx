import { Flame, Gem, type LucideIcon, Minus, Moon, PartyPopper, Snowflake, Sun, Theater, Zap } from 'lucide-react'

const icons: Record<string, LucideIcon> = {
  dark: Moon,
  light: Sun,
  vibrant: Zap,
  minimal: Minus,
  warm: Flame,
  cool: Snowflake,
  dramatic: Theater,
  playful: PartyPopper,
  elegant: Gem,
}

export function MoodIcon({ mood }: { mood: string }) {
  const Icon = icons[mood] ?? Theater
  return <Icon size={14} aria-hidden />
}
