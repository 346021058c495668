import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ShortDay } from '~/modules/finance/services/cells'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { paperBucket, storePaper } from '~/modules/finance/services/storedFiles'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
import { useCaller } from '~/shared/records/useCaller'
import { DatePicker } from '~/shared/ui/DatePicker'
import { FileDrop } from '~/shared/ui/FileDrop'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { certificateExpiryBadge } from './suppliers'
import { addCertificate, deleteCertificate, certificatesQuery } from './suppliersData'
import { useAddPart } from './useSupplierChanges'

type Props = { supplierId: string; canEdit: boolean }

export function SupplierCertificates({ supplierId, canEdit }: Props) {
  const { t } = useTranslation('bills')
  const queryClient = useQueryClient()
  const certificates = useQuery(certificatesQuery(supplierId))
  const [isNew, setNew] = useState(false)
  const remove = useMutation({
    mutationFn: deleteCertificate,
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['supplier-parts'] }),
    meta: { failureTitle: t('certificates.notDeleted', 'The certificate could not be deleted') },
  })
  return (
    <PageSection
      title={t('certificates.title', 'Certificates')}
      add={canEdit ? { label: t('certificates.add', 'Add certificate'), onClick: () => setNew(true) } : undefined}
    >
      <QueryView
        query={certificates}
        size="panel"
        empty={<EmptyLine>{t('certificates.none', 'No certificates yet')}</EmptyLine>}
      >
        {(rows) => (
          <ul className="divide-y border-y text-sm">
            {rows.map(({ id, name, expiry_date, storage_path }) => (
              <li key={id} className="flex min-h-10 items-center gap-3">
                <span className="min-w-0 flex-1 truncate">
                  {storage_path ? <Paper path={storage_path} name={name} /> : name}
                </span>
                <ShortDay day={expiry_date} />
                <ExpiryBadge expiry={expiry_date} />
                {canEdit && (
                  <IconButton
                    size="sm"
                    icon={Trash2}
                    label={t('common:delete', 'Delete')}
                    onClick={() => remove.mutate(id)}
                  />
                )}
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {isNew && <NewCertificate supplierId={supplierId} onClose={() => setNew(false)} />}
    </PageSection>
  )
}

function Paper({ path, name }: { path: string; name: string }) {
  const url = useBatchSignedUrls([path], paperBucket).getUrl(path)
  if (!url) return name
  return (
    <a href={url} target="_blank" rel="noopener noreferrer" className="text-primary-text hover:underline">
      {name}
    </a>
  )
}

function ExpiryBadge({ expiry }: { expiry: string | null }) {
  const { t } = useTranslation()
  const { label, days, tone } = certificateExpiryBadge(expiry, useToday())
  return <StatusBadge status="certificate" label={t(label.key, label.english, { days })} variant={tone} />
}

function NewCertificate({ supplierId, onClose }: { supplierId: string; onClose: () => void }) {
  const { t } = useTranslation('bills')
  const add = useAddPart(addCertificate, t('certificates.notAdded', 'The certificate could not be added'))
  const form = useForm({ name: '', expiry_date: null as string | null }, ({ name }) => ({
    name: !name.trim() && t('certificates.nameless', 'Say which certificate it is'),
  }))
  const { values, field } = form
  const [file, setFile] = useState<File>()
  const caller = useCaller()
  return (
    <CreateDialog
      title={t('certificates.newTitle', 'New Certificate')}
      action={t('certificates.add', 'Add certificate')}
      form={form}
      onCreate={async (id) => {
        const certificate = { ...values, id, supplier_id: supplierId, name: values.name.trim() }
        const paper = file && {
          storage_path: await storePaper(caller().workspaceId, 'certificates', file),
          file_name: file.name,
        }
        return add.mutateAsync({ ...certificate, ...paper })
      }}
      onAnother={() => {
        form.reset('expiry_date')
        setFile(undefined)
      }}
      onClose={onClose}
    >
      <TextField {...field('name')} required label={t('certificates.name', 'Certificate')} placeholder="ISO 9001" />
      <DatePicker {...field('expiry_date')} label={t('certificates.expires', 'Expires')} />
      <div className="sm:col-span-2">
        <FileDrop
          label={t('certificates.file', 'The certificate, as PDF or image')}
          accept="application/pdf,image/*"
          maxBytes={50_000_000}
          onFiles={([chosen]) => setFile(chosen)}
          uploads={file ? [{ id: 'certificate', name: file.name }] : []}
          onRemove={() => setFile(undefined)}
        />
      </div>
    </CreateDialog>
  )
}
