/*
 * Shows a single dish in a sheet from the bottom, with its allergens, the diets it suits and, if
 * it can be ordered, a button to add it. The ids on the dish are matched against the known marks
 * to get translated labels. The caller decides through onAdd whether ordering is possible; the
 * sheet only hides the button without it.
 */
import { WideAct } from '~/modules/retail/services/guests/WideAct'
import { allergens, diets } from '~/modules/retail/services/diet'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { GuestDish } from '~/packages/core/ordering/guestVenue'
import { writeExactly } from '~/shared/ui/money'
import { Sheet } from '~/shared/ui/Sheet'

type Props = {
  dish: GuestDish
  /** As it is now. */
  price: number
  currency: string
  onClose: () => void
  /** Absent while it cannot be ordered. */
  onAdd?: () => void
}

/** All that there is to say of a dish, with what is in it. */
export function DishSheet({ dish, price, currency, onClose, onAdd }: Props) {
  const { t, i18n } = useTranslation('guests')
  // Filtering the known marks fixes their order and passes over ids that have none.
  const has = allergens.filter(({ id }) => dish.allergens.includes(id))
  const suitsFor = diets.filter(({ id }) => dish.dietary_info.includes(id))
  // Joins the labels as the language does, in English "a, b, and c" for three.
  const list = (marks: typeof allergens) =>
    new Intl.ListFormat(i18n.language).format(marks.map(({ label }) => t(label.key, label.english)))
  // With no allergen matched, the words say only that the venue names none. An empty list of diets
  // drops its whole entry.
  return (
    <Sheet side="bottom" title={dish.name} onClose={onClose}>
      <div className="grid gap-4 p-5 text-base">
        {dish.image_url && (
          <img src={dish.image_url} alt="" className="max-h-72 w-full rounded-lg bg-muted object-cover" />
        )}
        {dish.description && <p>{dish.description}</p>}
        <dl className="grid gap-2 text-sm">
          <div>
            <dt className="text-muted-foreground">{t('allergens', 'Allergens')}</dt>
            <dd>
              {has.length > 0 ? list(has) : t('noAllergens', 'None that the venue names. Ask the staff to be sure.')}
            </dd>
          </div>
          {suitsFor.length > 0 && (
            <div>
              <dt className="text-muted-foreground">{t('diets', 'Suits')}</dt>
              <dd>{list(suitsFor)}</dd>
            </div>
          )}
        </dl>
        {onAdd && (
          <WideAct
            onClick={() => {
              // Adds first, then closes, so one tap does both.
              onAdd()
              onClose()
            }}
          >
            {t('addFor', 'Add for {{price}}', { price: writeExactly(price, currency, i18n.language) })}
          </WideAct>
        )}
      </div>
    </Sheet>
  )
}
