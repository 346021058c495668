import { Braces } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

/** Words that each reader gets as their own. */
export function InsertFieldMenu({ onInsert }: { onInsert: (token: string) => void }) {
  const { t } = useTranslation('marketing')
  const fields = [
    ['{{contact.first_name}}', t('fields.firstName', 'First name')],
    ['{{contact.full_name}}', t('fields.fullName', 'Full name')],
    ['{{contact.email}}', t('fields.email', 'Email')],
  ] as const
  return (
    <DropdownMenu
      align="end"
      trigger={
        <Button variant="ghost" size="xs" icon={Braces}>
          {t('bulkEmail.insertField', 'Insert field')}
        </Button>
      }
      entries={fields.map(([token, label]) => ({
        label,
        mark: <code className="font-mono text-2xs text-muted-foreground">{token}</code>,
        onSelect: () => onInsert(token),
      }))}
    />
  )
}
