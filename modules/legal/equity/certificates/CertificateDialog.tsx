import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useStateOptions } from '~/shared/records/states'
import { useForm } from '~/shared/records/useForm'
import { FileDrop } from '~/shared/ui/FileDrop'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { certificateStates, type CertificateState } from '~/modules/legal/equity/equity'
import type { HolderRecord } from '~/modules/legal/equity/equityData'
import { useRegister, useShareFormat } from '~/modules/legal/equity/useEquity'
import { useCertificateChanges } from '~/modules/legal/equity/useEquityRecords'
import { equityBucket } from './StoredDocumentButton'

/** Below the certificate's id the file opens to whoever sees the certificate. */
async function storeFile({ workspaceId, id, file }: { workspaceId: string; id: string; file: File }) {
  const name = file.name.normalize('NFKD').replace(/[^\w.-]+/g, '_')
  const path = `${workspaceId}/share_certificates/${id}/${crypto.randomUUID()}-${name}`
  const { error } = await backendClient.storage.from(equityBucket).upload(path, file, { contentType: file.type })
  if (error) throw error
  return path
}

type Props = {
  holder: HolderRecord
  /** How many shares of a class no certificate says yet. */
  freeOf: (classId: string | null) => number
  onClose: () => void
}

export function CertificateDialog({ holder, freeOf, onClose }: Props) {
  const { t } = useTranslation('equity')
  const workspaceId = useWorkspaceId()
  const { classes } = useRegister()
  const { count } = useShareFormat()
  const { create } = useCertificateChanges()
  const options = useStateOptions(certificateStates)
  const store = useMutation({
    mutationFn: storeFile,
    meta: { failureTitle: t('certificate.fileNotStored', 'The file could not be stored') },
  })
  const [file, setFile] = useState<File>()
  const held =
    holder.cap_table_entries.find(({ share_class_id }) => freeOf(share_class_id) > 0) ?? holder.cap_table_entries[0]
  const form = useForm(
    {
      share_class_id: held?.share_class_id ?? null,
      shares: freeOf(held?.share_class_id ?? null) || null,
      certificate_number: '',
      status: 'issued' as CertificateState,
    },
    ({ share_class_id, shares, status }) => {
      const free = freeOf(share_class_id)
      return {
        share_class_id: !share_class_id && t('class.choose', 'Choose a share class'),
        shares: !shares
          ? t('sharesMissing', 'Enter the number of shares')
          : status === 'issued' &&
            shares > free &&
            (free > 0
              ? t('certificate.tooMany', 'Only {{number}} of these shares have no certificate yet', {
                  number: count(free),
                })
              : t('certificate.noneFree', 'This holder has no shares of this class without a certificate')),
      }
    },
  )
  const { values, field } = form
  const add = async (id: string) => {
    const file_path = file ? await store.mutateAsync({ workspaceId, id, file }) : null
    const { shares, ...others } = values
    const { id: stakeholder_id, entity_id } = holder
    await create.mutateAsync({
      ...others,
      id,
      stakeholder_id,
      entity_id: entity_id ?? '',
      shares: shares ?? 0,
      file_path,
    })
    setFile(undefined)
  }
  return (
    <CreateDialog
      title={t('certificate.new', 'New Certificate')}
      action={t('certificate.add', 'Add certificate')}
      form={form}
      onCreate={add}
      onAnother={() => {
        form.reset('share_class_id', 'status')
        form.change({ shares: null })
      }}
      onClose={onClose}
    >
      <Select
        required
        label={t('class.title', 'Class')}
        options={(classes.data ?? []).map(({ id, class_name }) => ({ value: id, label: class_name }))}
        {...field('share_class_id')}
        onChange={(share_class_id) => form.change({ share_class_id, shares: freeOf(share_class_id) || null })}
      />
      <NumberField required label={t('shares', 'Shares')} min={0} decimals={6} {...field('shares', 'at once')} />
      <TextField label={t('certificateNumber', 'Certificate number')} {...field('certificate_number')} />
      <Select label={t('status', 'Status')} options={options} {...field('status')} />
      <div className="sm:col-span-2">
        <FileDrop
          label={t('certificate.file', 'File')}
          accept=".pdf,image/*"
          maxBytes={50 * 1024 * 1024}
          uploads={file ? [{ id: 'file', name: file.name }] : []}
          onFiles={([chosen]) => setFile(chosen)}
          onRemove={() => setFile(undefined)}
        />
      </div>
    </CreateDialog>
  )
}
