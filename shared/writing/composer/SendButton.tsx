import { Send } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { SplitButton } from '~/shared/ui/SplitButton'

type Props = {
  size: 'sm' | 'md'
  isSending: boolean
  /** Offers other times to send at. */
  later?: (sendAt: (at: Date) => void) => MenuEntry[]
  onSend: (at?: Date) => Promise<void>
}

export function SendButton({ size, isSending, later, onSend }: Props) {
  const { t } = useTranslation('writing')
  const label = t('composer.send', 'Send')
  const button = { variant: 'primary', size, icon: Send, loading: isSending, onClick: () => void onSend() } as const
  if (!later) return <Button {...button}>{label}</Button>
  return (
    <SplitButton
      {...button}
      entries={[{ heading: t('composer.later', 'Send later') }, ...later((at) => void onSend(at))]}
    >
      {label}
    </SplitButton>
  )
}
