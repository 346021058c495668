import { useMutation } from '@tanstack/react-query'
import { Upload } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { chooseFile } from '~/shared/files/chooseFile'
import { storeMailPicture } from '~/shared/signatures/signaturesData'
import { Button } from '~/shared/ui/Button'
import { FormField } from '~/shared/ui/FormField'

type Props = { value: string; problem?: string; onChange: (address: string) => void }

/** The picture that is a whole signature. */
export function SignaturePicture({ value, problem, onChange }: Props) {
  const { t } = useTranslation('ui-settings')
  const userId = useUserId()
  const store = useMutation({
    mutationFn: (picture: File) => storeMailPicture(userId, picture),
    meta: { failureTitle: t('signatures.pictureFailed', 'The image could not be stored') },
    onSuccess: onChange,
  })
  return (
    <FormField label={t('signatures.picture', 'Image')} problem={problem}>
      {(control) => (
        <div className="flex flex-wrap items-center gap-3">
          {value && <img src={value} alt="" className="max-h-16 max-w-60 rounded-sm bg-[white]" />}
          <Button
            aria-describedby={control['aria-describedby']}
            icon={Upload}
            loading={store.isPending}
            onClick={() => chooseFile('image/*', (picture) => store.mutate(picture))}
          >
            {value ? t('signatures.replacePicture', 'Replace image') : t('signatures.choosePicture', 'Choose an image')}
          </Button>
        </div>
      )}
    </FormField>
  )
}
