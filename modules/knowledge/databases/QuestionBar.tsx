import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import type { Writing } from './cells/cellText'
import type { Property, Question } from './databases'
import { FilterChips } from './FilterChips'

type Props = {
  question: Question
  properties: Property[]
  writing: Writing
  /** Whether more or others are asked for than the view says. */
  isChanged: boolean
  shown: number
  /** Of how many rows, where all are here. */
  all: number | undefined
  onAsk: (change: Partial<Question>) => void
  onReset: () => void
  /** Absent for those who may only read. */
  onSave?: () => void
}

/** What narrows the rows for now, and the way to keep that in the view. */
export function QuestionBar({ question, isChanged, shown, all, onAsk, onReset, onSave, ...words }: Props) {
  const { t } = useTranslation('kb')
  if (question.filters.length === 0 && !isChanged) return null
  return (
    <div className="flex flex-wrap items-center gap-2 pb-2">
      <FilterChips filters={question.filters} {...words} onChange={(filters) => onAsk({ filters })} />
      <span className="flex-1" />
      {all !== undefined && (
        <span className="tnum text-sm text-muted-foreground">
          {t('database.countOf', '{{shown}} of {{all}}', { shown, all })}
        </span>
      )}
      {isChanged && (
        <Button size="sm" variant="link" onClick={onReset}>
          {t('database.reset', 'Reset')}
        </Button>
      )}
      {isChanged && onSave && (
        <Button size="sm" variant="link" onClick={onSave}>
          {t('database.saveView', 'Save view')}
        </Button>
      )}
    </div>
  )
}
