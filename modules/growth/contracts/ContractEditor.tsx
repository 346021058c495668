import { useEffect, useRef, useState } from 'react'
import { StoredDocument } from '~/modules/files/services/viewers/StoredDocument'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { changedColumns, formOf } from './contractForm'
import { ContractFields } from './ContractFields'
import { ContractReader } from './ContractReader'
import { withReadNotes, type Contract } from './contracts'
import { useContractChanges } from './useContractChanges'
import { contractBucket, useContractReader } from './useContractReader'

type Props = {
  companyId: string
  /** Without one a contract is made. */
  contract?: Contract
  /** What was dropped on the page, to be read at once. */
  file?: File
  currency: string
  onClose: () => void
}

export const contractFiles = { accept: '.pdf,.docx,.txt,application/pdf,text/plain,image/*', maxBytes: 50_000_000 }

/** The form of a contract beside its document, from which it can be filled. */
export function ContractEditor({ companyId, contract, file, currency, onClose }: Props) {
  const { t } = useTranslation('contracts')
  const { create, change: save } = useContractChanges()
  const [id] = useState(() => contract?.id ?? crypto.randomUUID())
  const form = useForm(formOf(contract, currency), ({ contract_name, contract_start, contract_end }) => ({
    contract_name: !contract_name.trim() && t('nameless', 'Give the contract a name'),
    contract_end:
      contract_start && contract_end && contract_end < contract_start && t('endsEarly', 'The end is before the start'),
  }))
  const { values, change } = form
  const reader = useContractReader({
    recordId: id,
    currency: values.currency,
    onUploaded: (contract_document_url) => change({ contract_document_url }),
    onApply: ({ patch, notesAppendix }) =>
      change(({ notes }) => ({ ...patch, notes: withReadNotes(notes, patch.notes, notesAppendix) })),
  })
  const begun = useRef(false)
  const { uploadContract } = reader
  useEffect(() => {
    if (file && !begun.current) void uploadContract(file)
    begun.current = true
  }, [file, uploadContract])

  const path = values.contract_document_url
  const isUploading = reader.reading.step === 'uploading'
  const store = async () => {
    if (!form.check()) return
    const columns = changedColumns(values, contract)
    const stored = contract
      ? Object.keys(columns).length === 0 || save.mutateAsync({ changes: [{ id, ...columns }] })
      : create.mutateAsync({ id, company_id: companyId, ...columns })
    await Promise.resolve(stored).then(onClose, () => undefined)
  }
  const leave = () => {
    // A document that was stored for a contract which nobody saved would stay for ever.
    if (path && path !== contract?.contract_document_url) void backendClient.storage.from(contractBucket).remove([path])
    onClose()
  }
  return (
    <Dialog
      size="xl"
      title={contract ? t('edit', 'Edit contract') : t('new', 'New Contract')}
      onClose={leave}
      isFilled={path !== (contract?.contract_document_url ?? null)}
      action={{
        label: contract ? t('common:saveChanges', 'Save changes') : t('create', 'Create contract'),
        loading: create.isPending || save.isPending,
        disabled: isUploading,
        onClick: () => void store(),
      }}
    >
      <div className="grid gap-6 lg:grid-cols-2">
        <div className="min-w-0 lg:sticky lg:top-0 lg:self-start">
          {path ? (
            <StoredDocument
              bucket={contractBucket}
              path={path}
              name={values.contract_name || t('document', 'Signed document')}
              onRemove={() => change({ contract_document_url: null })}
            />
          ) : (
            <FileDrop
              {...contractFiles}
              label={t('document', 'Signed document')}
              help={t('documentHelp', 'PDF or Word. It is read, and you choose what to use')}
              disabled={isUploading}
              onFiles={([dropped]) => dropped && void uploadContract(dropped)}
            />
          )}
        </div>
        <div className="grid min-w-0 content-start gap-4">
          <ContractReader reader={reader} />
          <ContractFields form={form} />
        </div>
      </div>
    </Dialog>
  )
}
