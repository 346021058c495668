import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SigningField } from '~/packages/core/signing/openedSigning'

/** What a field is called: by its sender, or by its kind. */
export function useFieldName() {
  const { t } = useTranslation('signing')
  const kinds: Record<SigningField['type'], string> = {
    signature: t('field.signature', 'Signature'),
    initials: t('field.initials', 'Initials'),
    name: t('field.name', 'Name'),
    email: t('field.email', 'Email'),
    date: t('field.date', 'Date'),
    text: t('field.text', 'Text'),
    checkbox: t('field.checkbox', 'Checkbox'),
    attachment: t('field.attachment', 'Attachment'),
  }
  return ({ label, type }: Pick<SigningField, 'label' | 'type'>) => label || kinds[type]
}
