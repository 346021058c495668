import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveOutcome } from '~/shared/records/saveOutcome'
import { Property } from '~/shared/ui/Property'
import { Textarea } from '~/shared/ui/Textarea'

type Props = { label: string; title: string; save?: (title: string) => Promise<unknown> }

/** The title of a goal; a click turns it into a field. */
export function EditableTitle({ label, title, save }: Props) {
  const { t } = useTranslation('work')
  return (
    <dl className="heading [&>div]:text-xl">
      <Property
        isBare
        label={label}
        value={title}
        show={(words) => words}
        check={(words) => (words.trim() ? undefined : t('okrs.nameless', 'Write down what you want to reach'))}
        onSave={save && ((words) => saveOutcome(save(words.trim())))}
        edit={(field) => <Textarea {...field} rows={1} />}
      />
    </dl>
  )
}
