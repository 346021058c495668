import { asTone, toneClasses } from '~/shared/ui/tones'

/** The colour of a booking type, as in the calendar. */
export const TypeMark = ({ color = null }: { color?: string | null }) => (
  <span aria-hidden className={`h-5 w-1 shrink-0 rounded-full ${toneClasses[asTone(color ?? 'teal')].solid}`} />
)
