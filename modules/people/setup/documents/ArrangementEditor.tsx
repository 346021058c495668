/*
 * Edits one document of HR, new or stored, in a form that its three sections share. Each section
 * changes the form's values, and the save bar compares them with the stored ones. Saving checks
 * the name, sends the whole form under one id and, for a new document, moves on to the address of
 * that id.
 */
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { employmentTypes, hrSetupAddress } from '~/shared/people/employee'
import { useSetupRows } from '~/modules/people/setup/useSetupRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { hrDocumentTypes } from '~/packages/core/people/hrDocuments'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { useStoredForm } from '~/shared/records/useStoredForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { FormSection } from '~/shared/ui/FormSection'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { arrangementFormOf } from './arrangementForm'
import type { Arrangement } from './arrangementsData'
import { ArrangementTerms } from './ArrangementTerms'
import { ArrangementText } from './ArrangementText'
import { documentTypes } from './documentTypes'

/** A document with its gaps, and for contracts the terms on which people work. Nothing is kept before it is saved. */
export function ArrangementEditor({ arrangement }: { arrangement?: Arrangement }) {
  const { t } = useTranslation('hrSetup')
  const navigate = useNavigate()
  const { entities } = useWorkspaceEntities()
  const types = useTextOptions(employmentTypes)
  // A new document gets its id before it is saved. Being held in state, the id stays the same over
  // repeated attempts, and keep can use it for the new address.
  const [id] = useState(() => arrangement?.id ?? crypto.randomUUID())
  const { save } = useSetupRows('employment_arrangements')
  const stored = arrangementFormOf(arrangement)
  const form = useStoredForm(stored, ({ name }) => ({ name: !name.trim() && t('nameless', 'Enter a name') }))
  const { values, field, change } = form
  // Compares the contents as text, because the two are separate objects. The order of the keys
  // counts as well, so both sides have to list them alike.
  const isChanged = JSON.stringify(values) !== JSON.stringify(stored)
  // Switching to another kind of document hides the contract's fields but does not reset them:
  // they stay in the values and are saved with the rest.
  const isContract = values.document_type === 'employment_contract'
  // The name is trimmed in the row and, after saving, in the form too; otherwise " Contract " in
  // the form would still differ from the saved "Contract". A new document then replaces the entry
  // in the browser's history, so going back does not lead to the empty editor. These callbacks run
  // only while the editor is mounted, so nobody who has left is taken back here.
  const keep = () => {
    if (!form.check()) return
    save.mutate([{ id, ...values, name: values.name.trim() }], {
      onSuccess: () => {
        change({ name: values.name.trim() })
        if (!arrangement) void navigate(`${hrSetupAddress}/documents/${id}`, { replace: true })
      },
    })
  }
  // The entity is null for "All entities", but an option needs a string, so '' stands for it in
  // the list. The value and onChange after the spread override those of field to convert in both
  // directions.
  return (
    <div className="pb-8">
      <FormSection title={t('doc.about', 'Document')}>
        <TextField {...field('name')} required label={t('name', 'Name')} />
        <Select
          {...field('document_type')}
          label={t('doc.kind', 'Kind of document')}
          options={hrDocumentTypes.map((type) => ({
            value: type as string,
            label: t(documentTypes[type].label.key, documentTypes[type].label.english),
          }))}
        />
        {isContract && <Select {...field('contract_type')} label={t('doc.work', 'Kind of work')} options={types} />}
        <Select
          {...field('entity_id')}
          value={values.entity_id ?? ''}
          onChange={(company) => change({ entity_id: company || null })}
          label={t('company', 'Entity')}
          options={[
            { value: '', label: t('doc.allCompanies', 'All entities') },
            ...entities.map((one) => ({ value: one.id, label: one.entity_name })),
          ]}
        />
      </FormSection>
      {isContract && <ArrangementTerms form={form} />}
      <ArrangementText content={values.content} onChange={(content) => change({ content })} />
      <SaveBar isChanged={isChanged} loading={save.isPending} onDiscard={form.discard} onSave={keep} />
    </div>
  )
}
