import { ChevronDown, Send } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useMomentEntries } from '~/shared/moments/useMomentEntries'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { keepFocus } from '~/shared/writing/keepFocus'

type Props = {
  canSend: boolean
  /** At a later time, where that is offered. */
  hasLater: boolean
  onSend: (at?: Date) => unknown
}

export function SendButtons({ canSend, hasLater, onSend }: Props) {
  const { t } = useTranslation('chat')
  const { entriesFor, dialog } = useMomentEntries()
  const label = t('later.send', 'Send later')
  return (
    <>
      <span className={canSend ? undefined : 'text-muted-foreground'}>
        <IconButton
          {...keepFocus}
          icon={Send}
          size="sm"
          variant={canSend ? 'primary' : 'ghost'}
          label={t('send', 'Send')}
          disabled={!canSend}
          onClick={() => void onSend()}
        />
      </span>
      {hasLater && (
        <DropdownMenu
          align="end"
          side="top"
          trigger={<IconButton icon={ChevronDown} iconSize={14} size="sm" label={label} disabled={!canSend} />}
          entries={[
            { heading: label },
            ...entriesFor({ title: label, action: t('later.schedule', 'Schedule'), onChoose: (at) => void onSend(at) }),
          ]}
        />
      )}
      {dialog}
    </>
  )
}
