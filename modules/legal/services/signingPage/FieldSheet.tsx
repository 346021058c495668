import { useMutation } from '@tanstack/react-query'
import { ExternalLink } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { attachmentName, isPicture, type SigningField } from '~/packages/core/signing/openedSigning'
import { errorMessageOf } from '~/packages/db/backendError'
import { Button } from '~/shared/ui/Button'
import { dayOf } from '~/shared/ui/days'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { LazyCalendar } from '~/shared/ui/LazyCalendar'
import { TextField } from '~/shared/ui/TextField'
import { SignatureChoice, type DeviceCheck, type SignatureChoiceHandle } from './SignatureChoice'
import { useFieldName } from './useFieldName'
import type { Signing } from './useSigning'

type Props = {
  field: SigningField
  /** Which of all fields it is. */
  count: string
  signing: Signing
  signerName: string
  onAttach?: (file: File) => Promise<string>
  deviceCheck?: DeviceCheck
  onClose: () => void
}

/** Where one field is filled in: a sheet from below on phones. */
export function FieldSheet({ field, count, signing, signerName, onAttach, deviceCheck, onClose }: Props) {
  const { t } = useTranslation('signing')
  const name = useFieldName()(field)
  const [text, setText] = useState(field.value)
  const [problem, setProblem] = useState<string>()
  const choice = useRef<SignatureChoiceHandle>(null)
  const fill = (value: string) => {
    onClose()
    signing.fillAndGoOn(field.id, value)
  }
  const place = useMutation({
    mutationFn: async () => choice.current?.read(),
    onSuccess: (picture) => {
      if (picture) fill(picture)
      else setProblem(t('signFirst', 'Sign first'))
    },
    meta: { failureTitle: t('notPlaced', 'The signature could not be placed') },
  })
  const attach = useMutation({
    mutationFn: async (file: File) => onAttach?.(file),
    onSuccess: (key) => key && fill(key),
    onError: (error) => setProblem(errorMessageOf(error, t('notAttached', 'The file could not be attached'))),
    meta: { tellsFailure: true },
  })
  const shared = { title: name, text: count, onClose }

  if (isPicture(field)) {
    const label =
      field.type === 'initials' ? t('placeInitials', 'Place initials') : t('placeSignature', 'Place signature')
    return (
      <Dialog {...shared} action={{ label, loading: place.isPending, onClick: () => place.mutate() }}>
        <SignatureChoice
          ref={choice}
          isCompact={field.type === 'initials'}
          signerName={signerName}
          deviceCheck={deviceCheck}
          onInk={() => setProblem(undefined)}
        />
        {problem && (
          <p role="alert" className="mt-2 text-xs text-red-text">
            {problem}
          </p>
        )}
      </Dialog>
    )
  }
  if (field.type === 'date') {
    return (
      <Dialog {...shared} size="sm">
        <div className="grid justify-items-center gap-3">
          <Button size="lg" variant="primary" onClick={() => fill(dayOf(new Date()))}>
            {t('common:today', 'Today')}
          </Button>
          <LazyCalendar chosen={field.value || null} onPick={(day) => day && fill(day)} />
        </div>
      </Dialog>
    )
  }
  if (field.type === 'attachment') {
    const { value } = field
    const uploads = attach.isPending
      ? [{ id: 'new', name: attach.variables.name, progress: 0.5 }]
      : value
        ? [{ id: 'kept', name: attachmentName(value) }]
        : []
    return (
      <Dialog
        {...shared}
        footer={
          value && (
            <Button icon={ExternalLink} onClick={() => void signing.openFile(field)}>
              {t('openAttached', 'Open file')}
            </Button>
          )
        }
      >
        <FileDrop
          label={name}
          hideLabel
          maxBytes={20_000_000}
          problem={problem}
          disabled={attach.isPending}
          uploads={uploads}
          onRemove={value ? () => signing.clear(field.id) : undefined}
          onFiles={([file]) => {
            setProblem(undefined)
            if (file) attach.mutate(file)
          }}
        />
      </Dialog>
    )
  }
  return (
    <Dialog {...shared} action={{ label: t('done', 'Done'), onClick: () => fill(text) }}>
      <TextField
        size="lg"
        label={name}
        hideLabel
        required={field.required}
        type={field.type === 'email' ? 'email' : 'text'}
        maxLength={2000}
        value={text}
        onChange={setText}
      />
    </Dialog>
  )
}
