import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { decodeText } from '~/shared/records/csv'
import { fieldsTwice } from '~/shared/records/importedColumns'
import { MatchColumns } from '~/shared/records/MatchColumns'
import { parseInBackground, type DelimitedTable } from '~/shared/records/parseDelimitedText'
import { RefusedLines } from '~/shared/records/RefusedLines'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { showToast } from '~/shared/ui/showToast'
import { useToday } from '~/shared/ui/useToday'
import {
  columnsOfAssets,
  fieldNames,
  importAssets,
  importFields,
  readAssets,
  type AssetColumn,
  type Refusal,
} from './importAssets'

/** Brings a list of machines in. A line that cannot be read is named, and the others come. */
export function ImportAssets({ onClose }: { onClose: () => void }) {
  const { t, i18n } = useTranslation('equipment')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { selectedEntityId } = useSelectedEntity()
  const today = useToday()
  const [table, setTable] = useState<DelimitedTable>()
  const [columns, setColumns] = useState<AssetColumn[]>([])
  const isMatched = fieldsTwice(columns).size === 0
  // Each line keeps its id, so that a second try brings nothing twice.
  const read = useMemo(
    () => (table && isMatched ? readAssets(table, { columns, locale: i18n.language, today }) : undefined),
    [table, isMatched, columns, i18n.language, today],
  )
  const open = useMutation({
    mutationFn: async (file: File) => parseInBackground(decodeText(await file.arrayBuffer())),
    onSuccess: (next) => {
      setColumns(columnsOfAssets(next))
      setTable(next)
    },
    meta: { failureTitle: t('import.unreadable', 'This file could not be read') },
  })
  const start = useMutation({
    mutationFn: () => importAssets(workspaceId, selectedEntityId, read?.assets ?? []),
    onSuccess: async ({ success, errors }) => {
      await queryClient.invalidateQueries({ queryKey: ['fixed_assets'] })
      const imported = t('import.done', {
        defaultValue_one: '{{count}} asset imported',
        defaultValue_other: '{{count}} assets imported',
        count: success,
      })
      showToast({
        kind: errors.length > 0 ? 'error' : 'done',
        title: imported,
        text: errors.join('\n') || undefined,
      })
      onClose()
    },
    meta: { failureTitle: t('import.failed', 'The assets could not be imported') },
  })
  const reasons: Record<Refusal['reason'], string> = {
    name: t('import.noName', 'No name'),
    day: t('import.noDay', 'No day on which it was bought'),
    amount: t('import.noAmount', 'No amount that can be read'),
    life: t('import.noLife', 'No number of months'),
  }
  const count = read?.assets.length ?? 0
  return (
    <Dialog
      size="lg"
      title={t('import.title', 'Import assets')}
      onClose={onClose}
      action={
        table && {
          label: t('import.start', {
            defaultValue_one: 'Import {{count}} asset',
            defaultValue_other: 'Import {{count}} assets',
            count,
          }),
          disabled: count === 0,
          loading: start.isPending,
          onClick: () => start.mutate(),
        }
      }
    >
      {table ? (
        <div className="grid gap-5">
          <MatchColumns columns={columns} onChange={setColumns} fields={importFields} names={fieldNames} />
          {read && read.refusals.length > 0 && (
            <RefusedLines
              title={t('import.refused', {
                defaultValue_one: '{{count}} line cannot come in',
                defaultValue_other: '{{count}} lines cannot come in',
                count: read.refusals.length,
              })}
              lines={read.refusals.map(({ line, name, reason }) => ({ line, name, reason: reasons[reason] }))}
            />
          )}
        </div>
      ) : (
        <FileDrop
          label={t('import.file', 'A list of assets')}
          help={t('import.help', 'CSV, with the names of the columns in the first line')}
          accept=".csv,.tsv,.txt,text/csv"
          maxBytes={10_000_000}
          onFiles={([file]) => file && open.mutate(file)}
        />
      )}
    </Dialog>
  )
}
