/*
 * Collects the values for one new promotion and hands the finished record to the caller. All
 * inputs share one form state: field() wires the name and percentage, bound() the times and dates,
 * while the type and day buttons call change() themselves. Pressing the action checks the form,
 * builds the promotion and passes it to onAdd. Saving and closing are left to the caller, which
 * reports progress through isSaving.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Promotion } from '~/packages/core/ordering/promotions'
import { useForm } from '~/shared/records/useForm'
import { classes } from '~/shared/ui/classes'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'
import { TimeField } from '~/shared/ui/TimeField'
import { newPromotion, promotionOf, shortDayName, type PromotionForm } from './promotionForm'

type Props = { onClose: () => void; isSaving: boolean; onAdd: (promotion: Promotion) => void }

/**
 * Order of the buttons only: 0 stands last here, but the chosen days are kept sorted by number, so
 * picking 1 and then 0 stores [0, 1].
 */
const week = [1, 2, 3, 4, 5, 6, 0]

/** A promotion of one's own. What is left empty sets no limit. */
export function PromotionDialog({ onClose, isSaving, onAdd }: Props) {
  const { t, i18n } = useTranslation('ordering')
  // Each rule gives false when the value is fine and a message otherwise. The name is trimmed
  // first, so spaces alone count as empty. A percentage that is missing, 0 or negative is refused.
  const form = useForm<PromotionForm>(newPromotion, ({ name, percent }) => ({
    name: !name.trim() && t('promos.nameless', 'Enter a name'),
    percent: !(percent && percent > 0) && t('promos.percentless', 'Enter a percentage'),
  }))
  const { values, field, change } = form
  const addPromotion = () => {
    // The check runs first, so promotionOf only gets values that passed the rules above. If either
    // result is falsy, onAdd is not called and the dialog stays open.
    const promotion = form.check() && promotionOf(values)
    // Set after the spread, so this id wins over one already in the promotion.
    if (promotion) onAdd({ ...promotion, id: crypto.randomUUID() })
  }
  // The form keeps an unset time or date as an empty string, the pickers take null, and this
  // translates both ways. Clearing a picker therefore writes '' back.
  const bound = (name: 'start_time' | 'end_time' | 'start_date' | 'end_date') => ({
    value: values[name] || null,
    onChange: (value: string | null) => change({ [name]: value ?? '' }),
  })
  return (
    <Dialog
      title={t('promos.new', 'New promotion')}
      onClose={onClose}
      action={{ label: t('promos.add', 'Add promotion'), onClick: addPromotion, loading: isSaving }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField label={t('promos.name', 'Name')} required {...field('name')} />
        <NumberField label={t('promos.percent', 'Percentage')} unit="%" required {...field('percent')} />
        <div className="sm:col-span-2">
          <SegmentedRadioGroup
            label={t('promos.type', 'What it does')}
            options={[
              { value: 'discount', label: t('promos.discount', 'Lowers prices') },
              { value: 'peak', label: t('promos.peak', 'Raises prices') },
            ]}
            value={values.type}
            onChange={(type) => change({ type })}
          />
        </div>
        <fieldset className="sm:col-span-2">
          <legend className="mb-1.5 text-sm font-medium">{t('promos.days', 'Days')}</legend>
          <div className="flex flex-wrap gap-1.5">
            {week.map((day) => {
              // Decides both the look and what a press does: with days [1, 3], pressing 3 leaves
              // [1] and pressing 2 gives [1, 2, 3]. toSorted compares as text, which equals number
              // order because the days are single digits.
              const isOn = values.days.includes(day)
              return (
                <button
                  key={day}
                  type="button"
                  aria-pressed={isOn}
                  onClick={() =>
                    change({ days: isOn ? values.days.filter((one) => one !== day) : [...values.days, day].toSorted() })
                  }
                  className={classes(
                    'touch-target relative h-8 min-w-12 rounded-md border px-2 text-sm font-medium',
                    isOn ? 'border-primary bg-primary text-primary-foreground' : 'border-input bg-card hover:bg-muted',
                  )}
                >
                  {shortDayName(day, i18n.language)}
                </button>
              )
            })}
          </div>
        </fieldset>
        <TimeField label={t('promos.fromTime', 'From')} {...bound('start_time')} />
        <TimeField label={t('promos.toTime', 'To')} {...bound('end_time')} />
        <DatePicker label={t('promos.fromDate', 'First day')} {...bound('start_date')} />
        <DatePicker label={t('promos.toDate', 'Last day')} {...bound('end_date')} />
      </div>
    </Dialog>
  )
}
