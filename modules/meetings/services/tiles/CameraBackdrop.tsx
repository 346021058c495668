import { initialsOf } from '~/shared/ui/nameMarks'
import { classes } from '~/shared/ui/classes'

type Props = {
  name: string
  color: string | null
  isSmall?: boolean
  /** Their picture, where colleagues know it. */
  face?: string | null
}

const usual = '#334a40'

/** Stands for a camera that is off: the two colours of the brand, and who it is. */
export function CameraBackdrop({ name, color, isSmall, face }: Props) {
  const primary = `color-mix(in oklab, ${color || usual} 70%, #17222e)`
  const secondary = `color-mix(in oklab, ${primary}, black 22%)`
  return (
    <span
      className="absolute inset-0 flex items-center justify-center text-white"
      style={{ background: `linear-gradient(to bottom right, ${primary} 50%, ${secondary} 50.2%)` }}
    >
      <span
        aria-hidden
        className={classes(
          'inline-flex items-center justify-center rounded-full bg-white/12 font-semibold',
          isSmall ? 'size-12 text-lg' : 'size-24 text-3xl',
        )}
      >
        {face ? <img src={face} alt="" className="size-full rounded-full object-cover" /> : initialsOf(name)}
      </span>
    </span>
  )
}
