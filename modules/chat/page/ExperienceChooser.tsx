import { useTranslation } from 'react-i18next'
import { Dialog } from '~/shared/ui/Dialog'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import type { Experience } from './experience'

type Props = { value: Experience; onChoose: (value: Experience) => void; onClose: () => void }

export function ExperienceChooser({ value, onChoose, onClose }: Props) {
  const { t } = useTranslation('chat')
  return (
    <Dialog title={t('chooseChat', 'How do you want to chat?')} size="sm" onClose={onClose}>
      <RadioGroup
        label={t('chat', 'Chat')}
        hideLabel
        value={value}
        onChange={(next) => {
          onChoose(next)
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
