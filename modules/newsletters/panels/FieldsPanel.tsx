import type { MouseEvent } from 'react'
import type { EmailAdapter } from '~/modules/newsletters/content/createEmailAdapter'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** The text that is being written keeps the caret: it takes any press elsewhere for its end. */
const stayInText = (event: MouseEvent) => {
  event.preventDefault()
  event.stopPropagation()
}

/** Words that each reader gets as their own. */
export function FieldsPanel() {
  const { t } = useTranslation('newsletter')
  const adapter = usePageEditor().adapter as EmailAdapter
  const fields = [
    ['contact.first_name', t('marketing:fields.firstName', 'First name')],
    ['contact.full_name', t('marketing:fields.fullName', 'Full name')],
    ['contact.email', t('marketing:fields.email', 'Email')],
  ] as const
  return (
    <div className="grid gap-3 px-4 pb-4">
      <p className="text-sm text-muted-foreground">
        {t('fields.text', 'Each reader sees their own. It goes where you are writing.')}
      </p>
      <ul className="grid gap-1.5">
        {fields.map(([tag, label]) => (
          <li key={tag}>
            <button
              type="button"
              onMouseDown={stayInText}
              onClick={() => adapter.insertMergeTag(tag)}
              className="flex h-9 w-full items-center justify-between rounded-md border px-3 text-sm hover:bg-hover"
            >
              {label}
              <code className="font-mono text-2xs text-muted-foreground">{`{{${tag}}}`}</code>
            </button>
          </li>
        ))}
      </ul>
    </div>
  )
}
