/** The nine colours of statuses, files and people. */
export type Tone = 'neutral' | 'blue' | 'teal' | 'green' | 'amber' | 'orange' | 'red' | 'pink' | 'purple'

/** Soft ground with readable text; the solid colour is for dots and bars. */
export const toneClasses: Record<Tone, { soft: string; text: string; solid: string }> = {
  neutral: { soft: 'bg-neutral-soft text-neutral-text', text: 'text-neutral-text', solid: 'bg-neutral' },
  blue: { soft: 'bg-blue-soft text-blue-text', text: 'text-blue-text', solid: 'bg-blue' },
  teal: { soft: 'bg-teal-soft text-teal-text', text: 'text-teal-text', solid: 'bg-teal' },
  green: { soft: 'bg-green-soft text-green-text', text: 'text-green-text', solid: 'bg-green' },
  amber: { soft: 'bg-amber-soft text-amber-text', text: 'text-amber-text', solid: 'bg-amber' },
  orange: { soft: 'bg-orange-soft text-orange-text', text: 'text-orange-text', solid: 'bg-orange' },
  red: { soft: 'bg-red-soft text-red-text', text: 'text-red-text', solid: 'bg-red' },
  pink: { soft: 'bg-pink-soft text-pink-text', text: 'text-pink-text', solid: 'bg-pink' },
  purple: { soft: 'bg-purple-soft text-purple-text', text: 'text-purple-text', solid: 'bg-purple' },
}

/** A stored colour may be one that this version does not know. */
export const asTone = (color: string | null | undefined): Tone =>
  color && color in toneClasses ? (color as Tone) : 'neutral'
