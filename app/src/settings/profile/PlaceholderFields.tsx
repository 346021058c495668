import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormSection } from '~/shared/ui/FormSection'
import { TextField } from '~/shared/ui/TextField'
import type { usePlaceholderForm } from './usePlaceholderForm'

/** What templates of the brand say in the person's own words. */
export function PlaceholderFields({ fields }: Pick<ReturnType<typeof usePlaceholderForm>, 'fields'>) {
  const { t } = useTranslation('ui-settings')
  if (fields.length === 0) return null
  return (
    <div className="border-t pt-6">
      <FormSection
        title={t('placeholders.title', 'Your words for templates')}
        text={t('placeholders.text', 'Templates of your brand fill these in for you')}
      >
        {fields.map(({ id, ...field }) => (
          <TextField key={id} {...field} />
        ))}
      </FormSection>
    </div>
  )
}
