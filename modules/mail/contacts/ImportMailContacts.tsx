import { useMutation, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ImportedList } from '~/shared/records/ImportedList'
import { useImportedList } from '~/shared/records/useImportedList'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { useToday } from '~/shared/ui/useToday'
import {
  addressesOfTable,
  columnsOfContacts,
  fieldNames,
  importFields,
  readContactLines,
  type Refusal,
} from './importContacts'
import { addContacts, contactsOf } from './mailContactsData'

/** Brings the contacts of another address book in: all that can come, or none where something goes wrong. */
export function ImportMailContacts({ onClose, onImported }: { onClose: () => void; onImported: () => unknown }) {
  const { t, i18n } = useTranslation('addressBook')
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const list = useImportedList(columnsOfContacts)
  const { table, columns } = list
  const emails = useMemo(() => (table ? addressesOfTable(table, columns) : []), [table, columns])
  const known = useQuery({
    queryKey: ['mail-contacts', workspaceId, 'in file', emails],
    queryFn: async () => new Set((await contactsOf(workspaceId, emails)).map(({ email }) => email)),
    enabled: table !== undefined,
    gcTime: 0,
  })
  // Each line keeps its id, so that a second try brings nobody twice.
  const read = useMemo(
    () =>
      table && known.data
        ? readContactLines(table, { columns, locale: i18n.language, today, known: known.data })
        : undefined,
    [table, known.data, columns, i18n.language, today],
  )
  const start = useMutation({
    mutationFn: () => addContacts(workspaceId, read?.contacts ?? []),
    onSuccess: async (added) => {
      await onImported()
      showToast({
        title: t('import.done', {
          defaultValue_one: '{{count}} contact imported',
          defaultValue_other: '{{count}} contacts imported',
          count: added.length,
        }),
      })
      onClose()
    },
    meta: { failureTitle: t('import.failed', 'No contact was imported') },
  })
  const reasons: Record<Refusal['reason'], string> = {
    email: t('import.noEmail', 'No email address'),
    known: t('import.known', 'In your contacts already'),
    twice: t('import.twice', 'Twice in this file'),
    day: t('import.noDay', 'The birthday could not be read'),
  }
  const count = read?.contacts.length ?? 0
  return (
    <Dialog
      size="lg"
      title={t('import.title', 'Import contacts')}
      onClose={onClose}
      action={
        list.isOpen
          ? {
              label: t('import.start', {
                defaultValue_one: 'Import {{count}} contact',
                defaultValue_other: 'Import {{count}} contacts',
                count,
              }),
              disabled: count === 0,
              loading: start.isPending || known.isFetching,
              onClick: () => start.mutate(),
            }
          : undefined
      }
    >
      <ImportedList
        list={list}
        fields={importFields}
        names={fieldNames}
        label={t('import.file', 'A list of contacts')}
        help={t('import.help', 'CSV, with the names of the columns in the first line. An address is enough')}
        refusals={read?.refusals.map(({ line, name, reason }) => ({ line, name, reason: reasons[reason] }))}
      />
    </Dialog>
  )
}
