import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Textarea } from '~/shared/ui/Textarea'
import { addNote, notesQuery } from './suppliersData'
import { useAddPart } from './useSupplierChanges'

type Props = { supplierId: string; canEdit: boolean }

export function SupplierNotes({ supplierId, canEdit }: Props) {
  const { t } = useTranslation('bills')
  const notes = useQuery(notesQuery(supplierId))
  const add = useAddPart(addNote, t('supplierNotes.notAdded', 'The note could not be added'))
  const [id, setId] = useState(() => crypto.randomUUID())
  const [content, setContent] = useState('')
  const submit = () =>
    add.mutate(
      { id, supplier_id: supplierId, content: content.trim() },
      {
        onSuccess: () => {
          setContent('')
          setId(crypto.randomUUID())
        },
      },
    )
  return (
    <PageSection title={t('notes', 'Notes')}>
      {canEdit && (
        <div className="mb-4 grid gap-2">
          <Textarea
            hideLabel
            rows={2}
            label={t('supplierNotes.add', 'Add a note')}
            placeholder={t('supplierNotes.add', 'Add a note')}
            value={content}
            onChange={setContent}
          />
          {content.trim() && (
            <span className="justify-self-end">
              <Button size="sm" variant="primary" loading={add.isPending} onClick={submit}>
                {t('supplierNotes.save', 'Add note')}
              </Button>
            </span>
          )}
        </div>
      )}
      <QueryView
        query={notes}
        size="panel"
        empty={canEdit ? <span /> : <EmptyLine>{t('supplierNotes.none', 'No notes yet')}</EmptyLine>}
      >
        {(rows) => (
          <ul className="grid gap-4 text-sm">
            {rows.map((note) => (
              <li key={note.id}>
                <p className="mb-1 flex items-center gap-2 text-xs text-muted-foreground">
                  {note.created_by && <Person id={note.created_by} />}
                  <Moment value={note.created_at} />
                </p>
                <p className="whitespace-pre-line">{note.content}</p>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </PageSection>
  )
}
