/*
 * Lists the documents of HR and leads to the places where they are made or changed. Editing and
 * adding go to an address of their own, while having several written at once opens a dialog over
 * the list. Deleting happens right from the row. The two buttons are built once and shown either
 * in the empty state or above the list.
 */
import { useQuery } from '@tanstack/react-query'
import { FileText, Plus, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { employmentTypes, hrSetupAddress } from '~/shared/people/employee'
import { SetupRow } from '~/modules/people/services/SetupRow'
import { useSetupRows } from '~/modules/people/setup/useSetupRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { arrangementsQuery, type ListedArrangement } from './arrangementsData'
import { documentLabel } from './documentTypes'
import { QuickDocumentSetup } from './QuickDocumentSetup'

/** The texts from which contracts are written, and other documents of HR. */
export function Documents() {
  const { t } = useTranslation('hrSetup')
  const navigate = useNavigate()
  const query = useQuery(arrangementsQuery(useWorkspaceId()))
  const { remove } = useSetupRows('employment_arrangements')
  const { entities } = useWorkspaceEntities()
  // The dialog is mounted only while this is true, so its choices start from the defaults each
  // time.
  const [isOpen, setOpen] = useState(false)
  // Takes the id of a document or the word "new", which ArrangementScreen treats as a document not
  // yet saved.
  const open = (id: string) => void navigate(`${hrSetupAddress}/documents/${id}`)
  // Builds the line below the name from the kind of document, the kind of work and the entity,
  // leaving out what is not there. The kind is dropped when the document is named just like it: a
  // contract called "Employment contract", if that is also the label, shows only the kind of work
  // and the entity. The kind of work is given for contracts only, though other documents have the
  // field too. A document for all entities matches no entity and so gets no third part.
  const textOf = ({ name, document_type, contract_type, entity_id }: ListedArrangement) => {
    const [kind, type] = [documentLabel(document_type), employmentTypes[contract_type]]
    const label = t(kind.key, kind.english)
    const company = entities.find(({ id }) => id === entity_id)?.entity_name
    const isContract = document_type === 'employment_contract'
    return [label !== name && label, isContract && type && t(type.key, type.english), company]
      .filter(Boolean)
      .join(' · ')
  }
  const buttons = (
    <>
      <Button icon={Sparkles} onClick={() => setOpen(true)}>
        {t('quick.open', 'Have documents written')}
      </Button>
      <Button icon={Plus} onClick={() => open('new')}>
        {t('doc.new', 'New Document')}
      </Button>
    </>
  )
  // The query decides between the error, the empty state and the list; the dialog stands outside
  // it, so it can be opened from the empty state as well.
  return (
    <>
      <QueryView
        query={query}
        errorTitle={t('doc.failed', 'The documents could not be loaded')}
        empty={
          <EmptyState
            icon={FileText}
            title={t('doc.empty', 'No documents yet')}
            text={t('doc.use', 'Contracts are written from them, with the gaps filled from each person’s record')}
            actions={buttons}
          />
        }
      >
        {(documents) => (
          <div className="grid gap-4">
            <div className="flex flex-wrap justify-end gap-2">{buttons}</div>
            <ul className="divide-y rounded-lg border bg-card">
              {documents.map((document) => (
                <SetupRow
                  key={document.id}
                  name={document.name}
                  text={textOf(document)}
                  onEdit={() => open(document.id)}
                  onDelete={() => remove.mutate(document.id)}
                />
              ))}
            </ul>
          </div>
        )}
      </QueryView>
      {isOpen && <QuickDocumentSetup onClose={() => setOpen(false)} />}
    </>
  )
}
