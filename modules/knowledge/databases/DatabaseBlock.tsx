import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { QueryView } from '~/shared/ui/QueryView'
import { databaseQuery } from './databasesData'
import { OpenedDatabase } from './OpenedDatabase'
import type { Colleagues } from './table/CellMark'
import type { DatabaseStep } from './useDatabaseChanges'

type Props = {
  id: string
  isEditable: boolean
  colleagues: Colleagues
  /** Does a step for the first time, and keeps it in the history of the page. */
  onStep: (step: DatabaseStep) => void
}

/** A database within a page. */
export function DatabaseBlock({ id, isEditable, colleagues, onStep }: Props) {
  const { t } = useTranslation('kb')
  return (
    <div data-wide className="min-w-0 flex-1">
      <QueryView query={useQuery(databaseQuery(id))} size="panel">
        {(database) =>
          database ? (
            <OpenedDatabase {...{ database, isEditable, colleagues, onStep }} />
          ) : (
            <p className="text-muted-foreground">{t('database.closed', 'This database is gone, or not open to you')}</p>
          )
        }
      </QueryView>
    </div>
  )
}
