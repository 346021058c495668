import { Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import type { Writing } from './cells/cellText'
import type { Property, Question } from './databases'
import { FilterChips } from './FilterChips'
import { FilterMenu } from './FilterMenu'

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
  onFilter: (property: Property) => void
  /** The filter whose value is being chosen. */
  openFilter: number | undefined
  onOpenFilter: (place: number | undefined) => void
  onReset: () => void
  /** Absent for those who may only read. */
  onSave?: () => void
}

/** What narrows the rows for now, and the way to keep that in the view. */
export function QuestionBar(props: Props) {
  const { question, properties, writing, isChanged, shown, all, onAsk, onFilter, onReset, onSave } = props
  const { t } = useTranslation('kb')
  if (question.filters.length === 0 && !isChanged) return null
  return (
    <div className="flex flex-wrap items-center gap-2 pb-2">
      <FilterChips
        filters={question.filters}
        {...{ properties, writing }}
        openFilter={props.openFilter}
        onOpenFilter={props.onOpenFilter}
        onChange={(filters) => onAsk({ filters })}
      />
      {question.filters.length > 0 && <FilterMenu icon={Plus} {...{ properties, onFilter }} />}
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
