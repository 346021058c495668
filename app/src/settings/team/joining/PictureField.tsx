import { useMutation } from '@tanstack/react-query'
import { Upload } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { chooseFile } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { storeInvitePicture } from './invitationsData'
import { InviteBanner, isPictureAddress, type BannerState } from './InviteBanner'

type Props = { value: string; onChange: (url: string) => void; onState: (state: BannerState) => void }

/** The picture of an invitation: an address, or a file of this device. */
export function PictureField({ value, onChange, onState }: Props) {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const change = (url: string) => {
    onChange(url.trim())
    onState(isPictureAddress(url.trim()) ? 'loading' : 'error')
  }
  const upload = useMutation({
    mutationFn: (picture: File) => storeInvitePicture(workspaceId, picture),
    meta: { failureTitle: t('team.customiseInvite.notUploaded', 'The image could not be uploaded') },
    onSuccess: change,
  })
  return (
    <div className="grid grid-cols-1 gap-2">
      <div className="flex items-end gap-2">
        <TextField
          label={t('team.customiseInvite.picture', 'Image')}
          placeholder="https://"
          inputMode="url"
          value={value}
          onChange={change}
        />
        <Button
          icon={Upload}
          loading={upload.isPending}
          onClick={() => chooseFile('image/*', (file) => upload.mutate(file))}
        >
          {t('team.customiseInvite.choose', 'Choose a file')}
        </Button>
      </div>
      {value && <InviteBanner url={value} onState={onState} />}
    </div>
  )
}
