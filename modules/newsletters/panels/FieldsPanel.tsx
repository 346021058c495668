import type { MouseEvent } from 'react'
import type { EmailAdapter } from '~/modules/newsletters/content/createEmailAdapter'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useMailFields } from '~/packages/core/marketing/useMailFields'

/** The text that is being written keeps the caret: it takes any press elsewhere for its end. */
const stayInText = (event: MouseEvent) => {
  event.preventDefault()
  event.stopPropagation()
}

/** Words that each reader gets as their own, and words of whoever sends the mail. */
export function FieldsPanel() {
  const { t } = useTranslation('newsletter')
  const adapter = usePageEditor().adapter as EmailAdapter
  const { ofReader, ofSender } = useMailFields()
  const groups = [
    [t('fields.text', 'Each reader sees their own. It is added where you are writing.'), ofReader],
    [t('fields.ofSender', 'From the profile of whoever sends the email.'), ofSender],
  ] as const
  return (
    <div className="grid gap-5 px-4 pb-4">
      {groups.map(([text, fields]) => (
        <div key={text} className="grid gap-3">
          <p className="text-sm text-muted-foreground">{text}</p>
          <ul className="grid gap-1.5">
            {fields.map(({ field, label }) => (
              <li key={field}>
                <button
                  type="button"
                  onMouseDown={stayInText}
                  onClick={() => adapter.insertMergeTag(field)}
                  className="flex min-h-9 w-full flex-wrap items-center justify-between gap-x-2 rounded-md border px-3 text-sm hover:bg-hover"
                >
                  {label}
                  <code className="font-mono text-2xs text-muted-foreground">{`{{${field}}}`}</code>
                </button>
              </li>
            ))}
          </ul>
        </div>
      ))}
    </div>
  )
}
