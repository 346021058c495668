import { classes } from '~/shared/ui/classes'

type Props = { color: string; name: string; isChosen: boolean; disabled?: boolean; onChoose: () => void }

/** One colour to choose, as a disc. */
export const ColorSwatch = ({ color, name, isChosen, disabled, onChoose }: Props) => (
  <button
    type="button"
    title={name}
    aria-label={name}
    aria-pressed={isChosen}
    disabled={disabled}
    onClick={onChoose}
    style={{ background: color }}
    className={classes(
      'touch-target relative size-6 rounded-full ring-offset-2 ring-offset-popover disabled:opacity-50',
      isChosen ? 'ring-2 ring-primary' : 'ring-1 ring-border',
    )}
  />
)
