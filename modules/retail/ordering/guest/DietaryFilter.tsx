/*
 * Lets a guest narrow a menu by diet and allergen, with chips for what is chosen and a panel of
 * checkboxes that unfolds below them. The choice itself is not held in DietaryFilter: the page
 * reads it through useDietaryFilter, hands it down as filter, and gets a whole new Filter back
 * through onChange after each tap. Chips and checkboxes both work on the same two lists of ids, so
 * a change in one shows in the other at the next draw.
 */
import { SlidersHorizontal } from 'lucide-react'
import { useState } from 'react'
import { allergens, diets } from '~/modules/retail/services/diet'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { DietaryFilterChips } from './DietaryFilterChips'

type Filter = { diets: string[]; allergens: string[] }
/**
 * One object shared by all users of the hook, so it must not be changed in place. The handlers
 * below copy the filter and its lists instead.
 */
const none: Filter = { diets: [], allergens: [] }

/** What somebody eats and does not stand, on all menus that they open on this phone. */
export const useDietaryFilter = () => usePersistedState<Filter>('zorvex:guest-diet', none)

type Props = { filter: Filter; onChange: (filter: Filter) => void }

/**
 * Gives back a new list and leaves the old one as it was. An id that is not in it changes nothing.
 */
const without = (list: string[], id: string) => list.filter((one) => one !== id)

export function DietaryFilter({ filter, onChange }: Props) {
  const { t } = useTranslation('guests')
  const [isOpen, setOpen] = useState(false)
  // The names are literal types because they serve as keys of Filter, both to read a list and to
  // write it back. A new group needs a field of the same name there.
  const groups = [
    { name: 'diets' as const, title: t('filter.diets', 'Show only'), marks: diets },
    { name: 'allergens' as const, title: t('filter.allergens', 'Hide what has'), marks: allergens },
  ]
  return (
    <section aria-label={t('filter.title', 'Diet and allergens')} className="px-5 pt-3">
      <div className="-mx-5 flex items-center gap-2 overflow-x-auto px-5 py-1">
        <DietaryFilterChips
          {...filter}
          onRemoveDiet={(id) => onChange({ ...filter, diets: without(filter.diets, id) })}
          onRemoveAllergen={(id) => onChange({ ...filter, allergens: without(filter.allergens, id) })}
        />
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
          className="touch-target relative inline-flex h-8 shrink-0 items-center gap-1.5 rounded-full px-2 text-sm font-medium whitespace-nowrap text-muted-foreground hover:text-foreground"
        >
          <SlidersHorizontal size={16} aria-hidden />
          {t('filter.title', 'Diet and allergens')}
        </button>
      </div>
      {isOpen && (
        <div className="mt-2 grid gap-4 rounded-lg bg-background p-4">
          {groups.map(({ name, title, marks }) => (
            <fieldset key={name}>
              <legend className="text-sm font-semibold">{title}</legend>
              <div className="mt-2 grid grid-cols-2 gap-x-4 sm:grid-cols-3">
                {marks.map(({ id, label }) => (
                  <span key={id} className="flex min-h-9 items-center">
                    <Checkbox
                      label={t(label.key, label.english)}
                      value={filter[name].includes(id)}
                      onChange={(isOn) =>
                        onChange({ ...filter, [name]: isOn ? [...filter[name], id] : without(filter[name], id) })
                      }
                    />
                  </span>
                ))}
              </div>
            </fieldset>
          ))}
        </div>
      )}
    </section>
  )
}
