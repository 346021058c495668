import { refusedWords } from '~/packages/db/backendError'
import { useMutation } from '@tanstack/react-query'
import { ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ImportKind } from '~/packages/core/customers/importRows'
import { ConnectionStatusBadge } from '~/shared/connections/ConnectionStatusBadge'
import { useConnection } from '~/shared/connections/useConnection'
import { readTable } from '~/shared/spreadsheets/readTable'
import { AppIconTile } from '~/shared/ui/AppIconTile'
import { FileDrop } from '~/shared/ui/FileDrop'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { columnsOfFile, type ImportedFile } from './importFile'

type Props = {
  kind: ImportKind
  onKind: (kind: ImportKind) => void
  onSource: (source: ImportedFile | 'hubspot' | 'apollo') => void
}

/** Where the customers come from. */
export function SourceStep({ kind, onKind, onSource }: Props) {
  const { t } = useTranslation('crm')
  const read = useMutation({
    mutationFn: async (file: File): Promise<ImportedFile> => {
      const table = await readTable(file)
      return { name: file.name, table, columns: columnsOfFile(kind, table) }
    },
    meta: { tellsFailure: true },
    onSuccess: (file) => file.table.length > 1 && onSource(file),
  })
  const isEmpty = read.data !== undefined && read.data.table.length < 2
  const problem = read.isError
    ? refusedWords(read.error, t('import.unreadable', 'This file could not be read. Save it as CSV and try again.'))
    : isEmpty
      ? t('import.emptyFile', 'This file has no lines below its first one, which names the columns')
      : undefined
  return (
    <>
      <SegmentedRadioGroup
        label={t('import.what', 'What to bring in')}
        hideLabel
        options={[
          { value: 'contacts', label: t('contacts.title', 'Contacts') },
          { value: 'companies', label: t('companies.title', 'Companies') },
        ]}
        value={kind}
        onChange={onKind}
      />
      <FileDrop
        label={t('import.file', 'From a file')}
        help={t('import.fileHelp', 'CSV, XLSX or ODS, with the names of the columns in the first line')}
        accept=".csv,.txt,.xlsx,.ods,text/csv"
        maxBytes={50 * 1024 * 1024}
        disabled={read.isPending}
        problem={problem}
        onFiles={([file]) => file && read.mutate(file)}
      />
      <section aria-labelledby="import-services">
        <h3 id="import-services" className="mb-1.5 text-sm font-medium">
          {t('import.services', 'From another service')}
        </h3>
        <ul className="divide-y rounded-md border">
          <Service id="hubspot" name="HubSpot" onOpen={() => onSource('hubspot')} />
          <Service id="apollo" name="Apollo" onOpen={() => onSource('apollo')} />
        </ul>
      </section>
    </>
  )
}

function Service({ id, name, onOpen }: { id: string; name: string; onOpen: () => void }) {
  const { state } = useConnection(id, 'workspace')
  return (
    <li>
      <button
        type="button"
        disabled={state === 'loading'}
        onClick={onOpen}
        className="ring-inset-focus flex min-h-12 w-full items-center gap-3 rounded-md px-3 text-start text-sm hover:bg-hover"
      >
        <AppIconTile name={name} size={28} />
        <span className="min-w-0 flex-1 font-medium">{name}</span>
        {state !== 'loading' && <ConnectionStatusBadge status={state} />}
        <ChevronRight size={16} className="text-subtle-foreground rtl:-scale-x-100" aria-hidden />
      </button>
    </li>
  )
}
