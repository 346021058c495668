import { Power } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { AppChangeConfirmation } from './AppChangeDialog'
import type { useAppQuestions } from './useAppQuestions'

type Props = {
  /** Apps that are off. */
  all: string[]
  /** Those that are on and may go. */
  ending: string[]
  /** Core apps, which stay. */
  kept: string[]
  /** Apps whose menu items are all hidden. */
  unseen: string[]
  ask: ReturnType<typeof useAppQuestions>
  onAsk: (question: AppChangeConfirmation) => void
  onSwitch: (ids: string[], isOn: boolean) => Promise<unknown>
}

/** Switches many apps in one go, after a question that names them. */
export function SeveralMenu({ all, ending, kept, unseen, ask, onAsk, onSwitch }: Props) {
  const { t } = useTranslation('admin')
  return (
    <DropdownMenu
      align="end"
      trigger={
        <Button size="sm" icon={Power}>
          {t('apps.several', 'Several')}
        </Button>
      }
      entries={[
        {
          label: t('apps.enableAll', 'Enable all'),
          disabled: all.length === 0,
          onSelect: () => onAsk(ask.enableAll(all, () => onSwitch(all, true))),
        },
        {
          label: t('apps.disableAll', 'Disable all'),
          disabled: ending.length === 0,
          onSelect: () => onAsk(ask.disableAll(ending, kept, () => onSwitch(ending, false))),
        },
        {
          label: t('apps.disableInvisible', 'Disable apps without visible items'),
          disabled: unseen.length === 0,
          onSelect: () => onAsk(ask.disableInvisible(unseen, () => onSwitch(unseen, false))),
        },
      ]}
    />
  )
}
