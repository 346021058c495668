/*
 * Draws one dish with its price, marks and picture, and lets a guest change how many of it are
 * ordered. The row holds no quantity: Stepper works out the next number, DishRow adds the id, and
 * the new quantity comes back down as a prop. Only whether the stepper is unfolded is kept here. A
 * dish that is sold out, or a menu that is closed, has no stepper at all, but its details can
 * still be opened.
 */
import { Minus, Plus } from 'lucide-react'
import { memo, useState, type FocusEvent } from 'react'
import type { GuestDish } from '~/packages/core/ordering/guestVenue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { writeExactly } from '~/shared/ui/money'

type Props = {
  dish: GuestDish
  /** As it is now. */
  price: number
  currency: string
  quantity: number
  /** While nothing can be ordered. */
  isClosed: boolean
  /**
   * Takes the new total, not the difference. The id travels along so that one function can serve
   * all rows; a closure made for each row would be new at every draw and defeat memo.
   */
  onChange: (id: string, quantity: number) => void
  /** Shows all that there is to say of it. */
  onOpen: (id: string) => void
}

const round =
  'flex size-11 items-center justify-center rounded-full transition-colors duration-fast disabled:opacity-40'

/** One dish of a menu. The browser draws only those near the view, and fetches only their pictures. */
export const DishRow = memo(function DishRow({ dish, price, currency, quantity, isClosed, onChange, onOpen }: Props) {
  const { t, i18n } = useTranslation('guests')
  const { id, name, description, image_url, left, is_new, is_popular } = dish
  // A strict comparison, since left may also be null, which means that no limit is known. Such a
  // dish stays orderable.
  const isSoldOut = left === 0
  // New wins over popular when a dish is both, so there is one mark at most. It is not drawn on a
  // dish that is sold out.
  const mark = is_new ? t('new', 'New') : is_popular ? t('popular', 'Popular') : undefined
  // The reserved height of 121px is that of a row with a picture: 96 for the picture, 24 of
  // padding and 1 of border. The button of the name stretches over the whole text column, so a tap
  // on the description opens the dish too, while the stepper lies outside that area.
  return (
    <li
      className={classes(
        'flex gap-4 px-5 [contain-intrinsic-size:auto_121px] [content-visibility:auto]',
        isSoldOut && 'text-muted-foreground',
      )}
    >
      <div className={classes('flex flex-1 gap-4 border-b py-3', image_url ? 'min-h-30' : 'min-h-20')}>
        <div className="relative min-w-0 flex-1 py-0.5">
          <h3 className="text-lg font-semibold wrap-anywhere">
            <button type="button" onClick={() => onOpen(id)} className="text-start after:absolute after:inset-0">
              {name}
            </button>
          </h3>
          {description && <p className="mt-0.5 line-clamp-3 text-muted-foreground">{description}</p>}
          <p className="tnum mt-1.5 font-semibold">
            {isSoldOut ? (
              <span className="font-normal">{t('soldOut', 'Sold out today')}</span>
            ) : (
              writeExactly(price, currency, i18n.language)
            )}
            {mark && !isSoldOut && <span className="ms-2 text-sm font-medium text-primary-text">{mark}</span>}
          </p>
        </div>
        <div className={classes('relative shrink-0', image_url ? 'size-24' : 'me-2 size-11 self-center')}>
          {image_url && (
            <img
              src={image_url}
              alt=""
              width={96}
              height={96}
              loading="lazy"
              decoding="async"
              className={classes('size-24 rounded-md bg-muted object-cover', isSoldOut && 'opacity-50')}
            />
          )}
          {!isSoldOut && !isClosed && <Stepper {...{ name, quantity, left }} onChange={(next) => onChange(id, next)} />}
        </div>
      </div>
    </li>
  )
})

type StepperProps = { name: string; quantity: number; left: number | null; onChange: (quantity: number) => void }

/** "+", then how many. A tap on the number opens the way to take some off. */
function Stepper({ name, quantity, left, onChange }: StepperProps) {
  const { t } = useTranslation('guests')
  const [isOpen, setOpen] = useState(false)
  const add = () => onChange(quantity + 1)
  // Blur also fires when focus moves between the two buttons. Folding only when the newly focused
  // element is outside the fieldset keeps it open then. With nothing newly focused, relatedTarget
  // is null, contains gives false, and it folds.
  const leave = ({ currentTarget, relatedTarget }: FocusEvent) =>
    !currentTarget.parentElement?.contains(relatedTarget as Node | null) && setOpen(false)
  // Three looks follow in order: a plus at 0, the bare number while folded, and the full stepper
  // once the number is tapped.
  if (quantity === 0) {
    return (
      <button
        type="button"
        aria-label={t('add', 'Add {{name}}', { name })}
        onClick={add}
        className={classes(round, 'absolute -end-2 -bottom-1 border bg-card text-foreground shadow-md hover:bg-muted')}
      >
        <Plus size={20} aria-hidden />
      </button>
    )
  }
  if (!isOpen) {
    return (
      <button
        type="button"
        aria-label={t('changeCount', '{{name}}: {{count}} in your order. Change it', { name, count: quantity })}
        onClick={() => setOpen(true)}
        className={classes(
          round,
          'tnum absolute -end-2 -bottom-1 bg-primary text-lg font-semibold text-primary-foreground shadow-md',
        )}
      >
        {quantity}
      </button>
    )
  }
  // Focus goes to the minus button at once, because folding relies on blur, which needs focus
  // inside first. The plus stops at the stock: with 3 left and 3 chosen it is disabled.
  return (
    <fieldset
      aria-label={name}
      className="absolute -end-2 -bottom-1 flex items-center rounded-full bg-primary text-primary-foreground shadow-md"
    >
      <button
        type="button"
        autoFocus
        aria-label={t('less', 'One less')}
        onBlur={leave}
        onClick={() => {
          // Going from 1 to 0 brings back the plus. Without folding here, isOpen would stay true
          // and the next dish added would show the full stepper instead of its number.
          if (quantity === 1) setOpen(false)
          onChange(quantity - 1)
        }}
        className={round}
      >
        <Minus size={18} aria-hidden />
      </button>
      <output className="tnum min-w-5 text-center text-lg font-semibold">{quantity}</output>
      <button
        type="button"
        aria-label={t('more', 'One more')}
        onBlur={leave}
        disabled={left !== null && quantity >= left}
        onClick={add}
        className={round}
      >
        <Plus size={18} aria-hidden />
      </button>
    </fieldset>
  )
}
