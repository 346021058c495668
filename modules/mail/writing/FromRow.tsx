/*
 * Shows the sender address as a button that opens a menu of the mailboxes. The row holds no choice
 * of its own: picking an entry only reports its id, and the address changes once the caller passes
 * a new value.
 */
import { colon } from '~/packages/core/languages/colon'
import { ChevronDown } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

/**
 * Where display_name is null, the menu entry shows the address alone.
 */
type Mailbox = { id: string; email_address: string; display_name: string | null }
type Props = { mailboxes: Mailbox[]; value: string | undefined; onChange: (id: string) => void }

/** From which mailbox a mail goes out. */
export function FromRow({ mailboxes, value, onChange }: Props) {
  const { t } = useTranslation('writing')
  const label = t('composer.from', 'From')
  // Without a value, or with an id that is not among the mailboxes, the address is empty, and both
  // the button and its spoken label go without one.
  const address = mailboxes.find(({ id }) => id === value)?.email_address ?? ''
  return (
    <div className="flex min-h-10 items-center gap-2 border-b px-4 text-sm">
      <span className="w-14 shrink-0 text-muted-foreground">{label}</span>
      <DropdownMenu
        trigger={
          <button
            type="button"
            aria-label={`${label}${colon()}${address}`}
            className="touch-target relative -my-px inline-flex h-7 min-w-0 items-center gap-1.5 rounded-sm px-1.5 hover:bg-hover"
          >
            <span className="truncate">{address}</span>
            <ChevronDown size={14} className="shrink-0 text-subtle-foreground" aria-hidden />
          </button>
        }
        entries={mailboxes.map(({ id, email_address, display_name }) => ({
          label: email_address,
          text: display_name ?? undefined,
          checked: id === value,
          onSelect: () => onChange(id),
        }))}
      />
    </div>
  )
}
