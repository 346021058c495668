import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { chooseExperience, chosenExperience } from './experience'

export function ExperienceChooser({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('chat')
  return (
    <Dialog title={t('chooseChat', 'How do you want to chat?')} size="sm" onClose={onClose}>
      <RadioGroup
        label={t('chat', 'Chat')}
        hideLabel
        value={chosenExperience()}
        onChange={(next) => {
          chooseExperience(next)
          onClose()
        }}
        options={[
          { value: 'classic', label: t('fullChat', 'Full chat, with the list beside it') },
          { value: 'micro', label: t('simpleChat', 'Simple chat, one step at a time') },
        ]}
      />
    </Dialog>
  )
}
