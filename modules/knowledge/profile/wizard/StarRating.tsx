/*
 * Shows five stars as a group of radio buttons and reports the number of the one picked. The
 * radios are transparent and lie over the icons, so clicks and arrow keys work natively while the
 * stars show the state.
 */
import { Star } from 'lucide-react'
import { classes } from '~/shared/ui/classes'

type Props = { label: string; value: number; onChange: (stars: number) => void }

/** A measure that needs no number. */
export function StarRating({ label, value, onChange }: Props) {
  // A value of 3 fills stars 1 to 3 and checks the third radio; 0 fills and checks none.
  return (
    <fieldset>
      <legend className="text-sm font-medium">{label}</legend>
      <div className="mt-1 flex">
        {[1, 2, 3, 4, 5].map((stars) => (
          <label
            key={stars}
            className="relative grid size-10 place-items-center rounded-md has-focus-visible:outline-2 has-focus-visible:outline-ring"
          >
            <input
              type="radio"
              name="stars"
              aria-label={String(stars)}
              checked={value === stars}
              onChange={() => onChange(stars)}
              className="absolute inset-0 cursor-pointer opacity-0"
            />
            <Star
              size={22}
              aria-hidden
              className={classes(stars <= value ? 'fill-amber text-amber' : 'text-subtle-foreground')}
            />
          </label>
        ))}
      </div>
    </fieldset>
  )
}
