import { assistantSubjects, subjectWords, type AssistantSubject } from '~/packages/core/connections/assistantAccess'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'

type Props = {
  value: AssistantSubject[]
  onChange: (value: AssistantSubject[]) => void
  /** What there is to choose from; else everything. */
  offered?: AssistantSubject[]
  problem?: string
}

/** What an assistant may read, by subject. */
export function SubjectChoice({ value, onChange, offered, problem }: Props) {
  const { t } = useTranslation('ui-settings')
  return (
    <fieldset>
      <legend className="pb-2 text-sm font-medium">{t('mcp.mayRead', 'What Claude may read')}</legend>
      <div className="grid justify-items-start gap-3">
        {assistantSubjects
          .filter((subject) => !offered || offered.includes(subject))
          .map((subject) => {
            const { label, help } = subjectWords[subject]
            return (
              <Checkbox
                key={subject}
                label={t(label.key, label.english)}
                help={t(help.key, help.english)}
                value={value.includes(subject)}
                aria-invalid={problem ? true : undefined}
                onChange={(isChosen) =>
                  onChange(isChosen ? [...value, subject] : value.filter((other) => other !== subject))
                }
              />
            )
          })}
      </div>
      {problem && (
        <p role="alert" className="mt-2 text-xs text-red-text">
          {problem}
        </p>
      )}
    </fieldset>
  )
}
