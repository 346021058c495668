/** The nine colours of statuses, files and people. */
export type Tone = 'neutral' | 'blue' | 'teal' | 'green' | 'amber' | 'orange' | 'red' | 'pink' | 'purple'

/** A strong fill, for dots and bars. */
export const toneFill: Record<Tone, string> = {
  neutral: 'bg-neutral',
  blue: 'bg-blue',
  teal: 'bg-teal',
  green: 'bg-green',
  amber: 'bg-amber',
  orange: 'bg-orange',
  red: 'bg-red',
  pink: 'bg-pink',
  purple: 'bg-purple',
}
