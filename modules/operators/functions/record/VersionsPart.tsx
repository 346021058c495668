/*
 * Lists the releases of one function and lets an operator compare two of them or go back to one.
 * The list draws a row per release. A row hands a comparison up to the list, which keeps the
 * chosen pair in state and mounts the dialog while a pair is set. A rollback stays inside the row:
 * it asks for confirmation, then runs the mutation, which itself marks the cached lists as old.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { versionsQuery, type FunctionRecord, type FunctionVersion } from '~/modules/operators/functions/functionsData'
import { useRollbackEdgeFunction } from '~/modules/operators/functions/useFunctionActions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import { CompareDialog } from './CompareDialog'

/** What a function was at each release that changed it, and the way back to one of them. */
export function VersionsPart({ row }: { row: FunctionRecord }) {
  const { t } = useTranslation('rollout')
  // Undefined means that no dialog is open, and closing the dialog sets it back to that. The lower
  // version number comes first.
  const [compared, setCompared] = useState<[older: number, newer: number]>()
  // A chosen version goes before the current one. With chosen 3 and current 5, row 3 is tagged as
  // running and row 5 as the current release; with nothing chosen, row 5 is the running one and
  // has no second tag.
  const answering = row.chosen_version ?? row.current_version
  return (
    <QueryView
      query={useQuery(versionsQuery(row.function_slug))}
      errorTitle={t('versions.failed', 'Versions could not be loaded')}
    >
      {(versions) => (
        <>
          <ul className="divide-y border-y text-sm">
            {versions.map((version, index) => (
              <VersionRow
                key={version.id}
                row={row}
                version={version}
                isAnswering={version.version_number === answering}
                onCompare={
                  versions.length > 1
                    ? () => {
                        // Compares with the next entry of the list; the last row has none and
                        // takes the first. In a list of 3, 2, 1, row 2 is compared with 1, and row
                        // 1 with 3.
                        const other = (versions[index + 1] ?? versions[0])?.version_number ?? 1
                        const own = version.version_number
                        // Sorted by number, so the pair fits older and newer whichever row was
                        // pressed: row 1 against 3 gives [1, 3].
                        setCompared([Math.min(own, other), Math.max(own, other)])
                      }
                    : undefined
                }
              />
            ))}
          </ul>
          {compared && (
            <CompareDialog
              slug={row.function_slug}
              versions={versions.map(({ version_number }) => version_number)}
              start={compared}
              onClose={() => setCompared(undefined)}
            />
          )}
        </>
      )}
    </QueryView>
  )
}

/**
 * Without onCompare the row has no compare button. That is the case when the list holds a single
 * version.
 */
type RowProps = { row: FunctionRecord; version: FunctionVersion; isAnswering: boolean; onCompare?: () => void }

function VersionRow({ row, version: { version_number: version, created_at }, isAnswering, onCompare }: RowProps) {
  const { t } = useTranslation('rollout')
  // The mutation belongs to the row, so its pending state shows on the pressed button and not on
  // those of other rows.
  const rollBack = useRollbackEdgeFunction()
  const ask = async () => {
    const isMeant = await askToConfirm({
      title: t('versions.ask', 'Roll back to version {{version}}?', { version }),
      text: t(
        'versions.askText',
        'The next call runs it, with today’s database. It may not work with what has changed there since.',
      ),
      action: t('versions.rollBack', 'Roll back'),
    })
    // Without a yes nothing is sent.
    if (isMeant) rollBack.mutate({ functionSlug: row.function_slug, versionNumber: version })
  }
  // The rollback button needs four things at once: the version is not the running one, it is not
  // the current release, the function is active, and it is not protected.
  return (
    <li className="flex min-h-12 flex-wrap items-center gap-x-3 gap-y-1 py-2">
      <span className="flex min-w-0 flex-1 items-center gap-2">
        <span className="font-medium">{t('versions.one', 'Version {{version}}', { version })}</span>
        {isAnswering && <Tag color="green">{t('versions.answers', 'Running')}</Tag>}
        {version === row.current_version && !isAnswering && <Tag>{t('versions.present', 'Current release')}</Tag>}
        <span className="text-muted-foreground">
          <Moment value={created_at} />
        </span>
      </span>
      {onCompare && (
        <Button
          size="sm"
          aria-label={t('versions.compareIt', 'Compare version {{version}}', { version })}
          onClick={onCompare}
        >
          {t('versions.compare', 'Compare')}
        </Button>
      )}
      {!isAnswering && version !== row.current_version && row.status === 'active' && !row.is_protected && (
        <Button
          size="sm"
          loading={rollBack.isPending}
          aria-label={t('versions.rollBackTo', 'Roll back to version {{version}}', { version })}
          onClick={ask}
        >
          {t('versions.rollBack', 'Roll back')}
        </Button>
      )}
    </li>
  )
}
