/*
 * Turns the chosen ids into one run of buttons, diets first and then allergens, each of which
 * takes its own id away through the matching callback. The known marks are walked, not the chosen
 * ids, so the order stays that of the diet service however the guest tapped, and an id without a
 * mark gets no chip.
 */
import { X } from 'lucide-react'
import { allergens, diets } from '~/modules/retail/services/diet'
import { inSentence } from '~/packages/core/languages/inSentence'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

type Props = {
  diets: string[]
  allergens: string[]
  onRemoveDiet: (id: string) => void
  onRemoveAllergen: (id: string) => void
}

/** What hides dishes at present. A tap on one shows them again. */
export function DietaryFilterChips({ diets: wanted, allergens: without, onRemoveDiet, onRemoveAllergen }: Props) {
  const { t } = useTranslation('common')
  // The prefix in each key keeps a diet and an allergen apart should they share an id.
  const chips = [
    ...diets
      .filter(({ id }) => wanted.includes(id))
      .map(({ id, icon, label }) => ({
        key: `diet ${id}`,
        icon,
        words: t(label.key, label.english),
        look: 'border-transparent bg-muted',
        remove: () => onRemoveDiet(id),
      })),
    ...allergens
      .filter(({ id }) => without.includes(id))
      .map(({ id, icon, label }) => ({
        key: `allergen ${id}`,
        icon,
        words: t('dietaryFilter.noAllergen', 'No {{allergen}}', {
          allergen: inSentence(t(label.key, label.english)),
        }),
        look: 'border-amber text-amber-text',
        remove: () => onRemoveAllergen(id),
      })),
  ]
  // A bare array, so the buttons sit directly in the scrolling flex row of the caller, and no
  // chips leave no empty box.
  return chips.map(({ key, icon: Icon, words, look, remove }) => (
    <button
      key={key}
      type="button"
      onClick={remove}
      className={classes(
        'touch-target relative inline-flex h-8 shrink-0 items-center gap-1.5 rounded-full border px-3 text-sm font-medium whitespace-nowrap',
        look,
      )}
    >
      <Icon size={16} aria-hidden />
      {words}
      <X size={14} aria-hidden />
    </button>
  ))
}
