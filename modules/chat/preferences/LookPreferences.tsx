import { useTranslation } from '~/packages/core/languages/useTranslation'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { SavedIndicator, useSaved } from './SavedIndicator'
import { useChatPreferences } from './useChatPreferences'

export function LookPreferences() {
  const { t } = useTranslation('chat')
  const { preferences, updatePreferences } = useChatPreferences()
  const saved = useSaved()
  return (
    <>
      <RadioGroup
        label={t('preferences.colours', 'Colors')}
        value={preferences.look.theme}
        onChange={(theme) => void updatePreferences({ look: { theme } }).then(saved.tell)}
        options={[
          { value: 'default', label: t('preferences.usualColours', 'As everywhere else') },
          { value: 'brand', label: t('preferences.brandColours', 'In the colors of the brand') },
        ]}
      />
      <RadioGroup
        label={t('preferences.names', 'Names of colleagues')}
        value={preferences.names.mode}
        onChange={(mode) => void updatePreferences({ names: { mode } }).then(saved.tell)}
        options={[
          { value: 'display', label: t('preferences.displayName', 'As they call themselves') },
          { value: 'full_and_display', label: t('preferences.fullName', 'First and last name') },
        ]}
      />
      <SavedIndicator show={saved.isShown} />
    </>
  )
}
