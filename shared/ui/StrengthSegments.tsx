import { classes } from './classes'

type Props = {
  /** How many of the five are filled. */
  reached: number
  /** The class of their colour. */
  bar: string | undefined
}

/** Shows how hard a password is to guess, beside words that say it. */
export const StrengthSegments = ({ reached, bar }: Props) => (
  <span aria-hidden className="flex flex-1 gap-1">
    {[1, 2, 3, 4, 5].map((segment) => (
      <span key={segment} className={classes('h-1 flex-1 rounded-full', segment <= reached ? bar : 'bg-border')} />
    ))}
  </span>
)
