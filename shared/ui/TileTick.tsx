import { Check } from 'lucide-react'
import { classes } from './classes'

type Props = {
  /** "Choose Autumn glazes" */
  label: string
  isChosen: boolean
  /** Once some are chosen, all boxes are in sight. Else only that of the `group/tile` which is pointed at. */
  isChoosing: boolean
  /** With Shift, all from the last one to this. */
  onToggle: (isRange: boolean) => void
}

/** The box that chooses a tile. */
export function TileTick({ label, isChosen, isChoosing, onToggle }: Props) {
  return (
    <label
      className={classes(
        'touch-target relative flex size-4 items-center justify-center rounded-xs border shadow-xs has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-ring',
        isChosen ? 'border-primary bg-primary text-primary-foreground' : 'border-input bg-card text-transparent',
        !isChosen && !isChoosing && 'opacity-0 group-focus-within/tile:opacity-100 group-hover/tile:opacity-100',
      )}
    >
      <input
        type="checkbox"
        checked={isChosen}
        aria-label={label}
        onClick={(event) => onToggle(event.shiftKey)}
        readOnly
        className="absolute inset-0 opacity-0"
      />
      <Check size={12} strokeWidth={2.5} aria-hidden />
    </label>
  )
}
