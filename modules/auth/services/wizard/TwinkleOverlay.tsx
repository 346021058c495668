import { Sparkle } from 'lucide-react'

/** Where each star stands, how large it is, and when it shines. */
const stars = [
  { left: '4%', top: '12%', size: 14, delay: 0 },
  { left: '82%', top: '2%', size: 18, delay: 0.25 },
  { left: '48%', top: '-6%', size: 10, delay: 0.7 },
  { left: '90%', top: '58%', size: 12, delay: 0.95 },
  { left: '70%', top: '86%', size: 16, delay: 0.45 },
  { left: '8%', top: '78%', size: 12, delay: 1.15 },
]

/** Small stars over something that is being made. */
export function TwinkleOverlay({ active }: { active: boolean }) {
  if (!active) return null
  return (
    <span aria-hidden className="pointer-events-none absolute -inset-2 animate-fade text-primary-text">
      {stars.map(({ left, top, size, delay }) => (
        <Sparkle
          key={left}
          size={size}
          fill="currentColor"
          className="absolute animate-twinkle opacity-0"
          style={{ left, top, animationDelay: `${delay}s` }}
        />
      ))}
    </span>
  )
}
