import { allergens, diets } from '~/modules/retail/services/diet'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { useForm } from '~/shared/records/useForm'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import type { ItemForm } from './menuItem'

/** What guests with allergies or a diet ask about a dish. They can hide the others on the menu. */
export function DietFields({ form }: { form: ReturnType<typeof useForm<ItemForm>> }) {
  const { t } = useTranslation('guests')
  const optionsOf = (marks: typeof allergens) =>
    marks.map(({ id: value, label }) => ({ value, label: t(label.key, label.english) }))
  return (
    <>
      <MultiSelect label={t('allergens', 'Allergens')} options={optionsOf(allergens)} {...form.field('allergens')} />
      <MultiSelect label={t('diets', 'Suits')} options={optionsOf(diets)} {...form.field('dietary_info')} />
    </>
  )
}
