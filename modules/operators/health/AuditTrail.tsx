/*
 * Shows the latest operator actions in a table and exports the trail as a CSV file. The table and
 * the export read separately: the table gets at most mostShown rows from useOperatorLog, while the
 * export calls readAuditTrail when the button is pressed. Each action is turned into words and a
 * coloured icon by small helpers that the table columns and the list rows share.
 */
import { Download, History } from 'lucide-react'
import { createElement } from 'react'
import { ActorEmail } from '~/modules/operators/services/ActorEmail'
import { aboutLine, useOperatorLog, useLogWords, type OperatorLine } from '~/modules/operators/services/operatorLog'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveCsv } from '~/shared/records/csv'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Skeleton } from '~/shared/ui/Skeleton'
import { toneClasses } from '~/shared/ui/tones'
import { auditActionStyle, auditTable } from './health'
import { readAuditTrail } from './healthData'

/**
 * Used twice: as the limit given to useOperatorLog and as the length at which the hint about the
 * export appears. With 499 rows there is no hint, with 500 there is. The hint's text has 500
 * written into it, so the two must change together.
 */
const mostShown = 500

/**
 * Reads the trail anew and doesn't touch the rows on screen. It catches nothing itself: a failed
 * read or save rejects the promise, and the button's catch turns that into the error toast.
 */
const exportAuditCsv = async () => saveCsv('platform-audit', auditTable(await readAuditTrail()))

/** What operators did, the last first. The file holds all of it. */
export function AuditTrail() {
  const { t } = useTranslation('admin')
  const failed = () => showToast({ kind: 'error', title: t('audit.notExported', 'The trail could not be exported') })
  const sayAct = useLogWords()
  // Name, sort order, cell and list title all go through this, so the column sorts by the words
  // the operator reads and not by the raw action.
  const wordsOf = ({ action }: OperatorLine) => sayAct(action)
  // The icon is a component held in a lowercase variable. JSX would take a lowercase tag for an
  // HTML element, hence createElement. It is hidden from screen readers because the words stand
  // right beside it.
  const markOf = ({ action }: OperatorLine) => {
    const { icon, tone } = auditActionStyle(action)
    return (
      <span
        className={classes('flex size-6 shrink-0 items-center justify-center rounded-full', toneClasses[tone].soft)}
      >
        {createElement(icon, { size: 12, 'aria-hidden': true })}
      </span>
    )
  }
  return (
    <QueryView
      query={useOperatorLog(mostShown)}
      skeleton={<Skeleton rows={8} />}
      errorTitle={t('audit.notLoaded', 'The audit trail could not be loaded')}
      empty={<EmptyState icon={History} title={t('history.empty', 'Nothing yet')} />}
    >
      {(rows) => (
        <>
          <FilterBar
            end={
              <Button size="sm" icon={Download} loading={false} onClick={() => exportAuditCsv().catch(failed)}>
                {t('audit.export', 'Export')}
              </Button>
            }
          >
            <span className="text-sm text-muted-foreground">
              {rows.length === mostShown && t('audit.newest', 'These are the newest 500. The export has all of them')}
            </span>
          </FilterBar>
          <DataTable
            label={t('healthAudit.auditTab', 'Audit trail')}
            rows={rows}
            nameOf={wordsOf}
            columns={[
              {
                id: 'what',
                label: t('audit.what', 'What happened'),
                width: 220,
                grow: 2,
                sortBy: wordsOf,
                cell: (row) => (
                  <span className="flex min-w-0 items-center gap-2.5">
                    {markOf(row)}
                    <span className="truncate font-medium first-letter:uppercase">{wordsOf(row)}</span>
                  </span>
                ),
              },
              {
                id: 'target',
                label: t('audit.target', 'What it was about'),
                width: 180,
                grow: 2,
                // Sorts by the bare target name, although the cell shows the line that aboutLine
                // builds from the whole row.
                sortBy: ({ target_name }) => target_name,
                cell: (row) => aboutLine(row, t),
              },
              {
                id: 'who',
                label: t('audit.who', 'Who'),
                width: 190,
                // This column has no sortBy. The cell hands over only an id, and sorting by that
                // would not follow what ActorEmail shows.
                cell: ({ actor_id }) => <ActorEmail id={actor_id} />,
              },
              {
                id: 'at',
                label: t('mailQueue.at', 'When'),
                width: 110,
                stays: true,
                // Sorting uses the stored value, not the text that Moment renders from it.
                sortBy: ({ created_at }) => created_at,
                cell: ({ created_at }) => <Moment value={created_at} />,
              },
            ]}
            listRow={(row) => ({
              mark: markOf(row),
              title: wordsOf(row),
              end: <Moment value={row.created_at} />,
              detail: (
                <>
                  {row.target_name && `${row.target_name} · `}
                  <ActorEmail id={row.actor_id} />
                </>
              ),
            })}
          />
        </>
      )}
    </QueryView>
  )
}
