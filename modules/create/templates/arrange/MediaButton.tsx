import { useMutation } from '@tanstack/react-query'
import { ImagePlus, Video } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { takeShown } from '~/shared/ui/takeShown'
import { type HeroMediaKind, uploadHeroMedia } from './uploadHeroMedia'

type Props = {
  kind: HeroMediaKind
  label: string
  /** With the public address of what was stored. */
  onStored: (address: string) => void
}

/** Lets somebody choose a picture or a film, and stores it. */
export function MediaButton({ kind, label, onStored }: Props) {
  const { t } = useTranslation('studio')
  const workspaceId = useWorkspaceId()
  const field = useRef<HTMLInputElement>(null)
  const store = useMutation({
    mutationFn: (file: File) => uploadHeroMedia(workspaceId, file, kind),
    onSuccess: onStored,
    meta: { failureTitle: t('templates.uploadFailed', 'Upload failed') },
  })
  const accept = `${kind}/*`
  const choose = (file: File) => {
    if (file.type.startsWith(`${kind}/`)) return store.mutate(file)
    const title =
      kind === 'image'
        ? t('templates.pleaseUploadAnImageFile', 'Please upload an image file')
        : t('templates.pleaseUploadAVideoFile', 'Please upload a video file')
    return showToast({ kind: 'error', title })
  }
  return (
    <>
      <Button
        size="sm"
        icon={kind === 'image' ? ImagePlus : Video}
        loading={store.isPending}
        onClick={() => field.current?.click()}
      >
        {label}
      </Button>
      <input
        ref={field}
        type="file"
        accept={accept}
        aria-label={label}
        hidden
        onChange={(event) => {
          takeShown([...(event.target.files ?? [])], accept, ([file]) => file && choose(file))
          event.target.value = ''
        }}
      />
    </>
  )
}
