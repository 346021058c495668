import { useTranslation } from '~/packages/core/languages/useTranslation'
import { rolePreviewOptions } from '~/modules/operators/services/platformRoles'

/** The name of a role in the language of the person; one that nobody knows keeps its own word. */
export function useRoleName() {
  const { t } = useTranslation('admin')
  return (role: string) => {
    const option = rolePreviewOptions.find(({ value }) => value === role)
    return option ? t(option.labelKey, option.labelDefault) : role
  }
}
