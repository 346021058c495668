import { Braces } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useMailFields } from '~/packages/core/marketing/useMailFields'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

type Props = { onInsert: (token: string) => void; isSubject?: boolean }

/** Words that each reader gets as their own, and words of whoever sends the mail. */
export function InsertFieldMenu({ onInsert, isSubject }: Props) {
  const { t } = useTranslation('marketing')
  const { ofReader, ofSender } = useMailFields(isSubject)
  const entryOf = ({ field, label }: (typeof ofReader)[number]) => {
    const token = `{{${field}}}`
    const mark = <code className="font-mono text-2xs text-muted-foreground">{token}</code>
    return { label, mark, onSelect: () => onInsert(token) }
  }
  return (
    <DropdownMenu
      align="end"
      trigger={
        <Button variant="ghost" size="xs" icon={Braces}>
          {t('bulkEmail.insertField', 'Insert field')}
        </Button>
      }
      entries={[
        { heading: t('fields.ofReader', 'Reader') },
        ...ofReader.map(entryOf),
        { heading: t('fields.ofSender', 'Sender') },
        ...ofSender.map(entryOf),
      ]}
    />
  )
}
